function onSongStart()
  makeLuaText('set', 'Hello', 3)
end
function onBeatHit()
  if curBeat == 8 or curBeat == 12 then
    triggerEvent('Add Camera Zoom', '0.015', '0.03')
    triggerEvent('Change Character', 'dad', 'tock')
  elseif curBeat >= 16 and curBeat < 20 then
    doTweenZoom('z', 'camGame', 1.2, 0.5)
    doTweenAlpha('a', 'b', 1, 2)
  end
end
function onStepHit()
  if curStep == 130 then cameraShake('camGame', '0.01', '0.2') end
  if curStep > 100 and curStep < 104 then
    setTextString('box', "Hi")
    triggerEvent('Lyric', 'a', 'b')
  end
end
