// Softens: the mean of 12 places on a spiral around each pixel, `amount` pixels wide.
float amount = 12;
float margin = 12;
---
c = vec4(0);
for (int i = 0; i < 12; ++i) {
  float turn = 2.4 * float(i), far = amount * sqrt((float(i) + 0.5) / 12.0);
  c += Sample(uv + far * vec2(cos(turn), sin(turn)) * pixel);
}
c /= 12.0;
