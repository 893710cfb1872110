// Draws a soft rim of light around a picture.
float margin = 10;
float red = 1;
float green = 0.88;
float blue = 0.54;
---
float near = 0.0;
for (int i = 0; i < 16; ++i) {
  float turn = 0.3927 * float(i);
  vec2 side = vec2(cos(turn), sin(turn)) * pixel * margin;
  near = max(near, max(Sample(uv + side * 0.5).a, Sample(uv + side * 0.95).a * 0.6));
}
c += vec4(red, green, blue, 1) * near * (1.0 - c.a);
