// Draws everything out from the middle, as if one rushed into it.
float amount = 0.1;
---
for (int i = 1; i < 8; ++i) c += Sample(mix(uv, vec2(0.5, 0.55), amount * float(i) / 8.0));
c /= 8.0;
