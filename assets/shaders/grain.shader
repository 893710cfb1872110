// Old film: dancing grain, and now and then a scratch.
float amount = 0.3;
---
float moment = floor(time * 16.0);
vec2 place = floor(uv / pixel / 3.0) + moment * vec2(17.0, 59.0);
float grain = fract(sin(dot(mod(place, 289.0), vec2(12.99, 78.23))) * 4375.85) - 0.5;
float scratch = smoothstep(0.0015, 0.0, abs(uv.x - fract(sin(moment * 7.13) * 43.7)));
c.rgb = clamp(c.rgb + amount * (grain * 0.8 + scratch * 0.5) * c.a, 0.0, 1.0);
