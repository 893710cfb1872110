// Takes the colour out.
float amount = 1;
---
c.rgb = mix(c.rgb, vec3(dot(c.rgb, vec3(0.3, 0.59, 0.11))), amount);
