// Softens: the mean of 24 places on a spiral around each pixel.
float radius = 12;
float margin = 12;
---
c = vec4(0);
for (int i = 0; i < 24; ++i) {
  float turn = 2.4 * float(i), far = radius * sqrt((float(i) + 0.5) / 24.0);
  c += Sample(uv + far * vec2(cos(turn), sin(turn)) * pixel);
}
c /= 24.0;
