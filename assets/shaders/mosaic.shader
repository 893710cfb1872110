// Shows everything in coarse squares, so many pixels wide: a picture of an old machine.
float amount = 16;
---
vec2 square = max(amount, 1.0) * pixel;
c = Sample((floor(uv / square) + 0.5) * square);
