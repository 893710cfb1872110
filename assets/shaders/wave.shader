// Lets the picture sway from side to side, as under water.
float amount = 0.02;
float waves = 2;
float speed = 0.5;
---
c = Sample(uv + vec2(amount * sin(6.283 * (uv.y * waves + time * speed)), 0));
