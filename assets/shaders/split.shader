// Pulls red and blue apart, more towards the edges: a heavy beat.
float amount = 0.01;
---
vec2 side = (uv - 0.5) * amount;
c.r = Sample(uv + side).r;
c.b = Sample(uv - side).b;
