/** The five sounds of reacting to a post or comment, like taps on a wooden bar. */
const rate = 22050

interface Tone {
  /** Pitch at the start (`from`) and at the end (`to`), in hertz. */
  from: number
  to: number
  startMs?: number
  lengthMs: number
  loudness: number
  /** How fast the tone fades: 0 keeps its loudness, 6 is a short knock. */
  decay?: number
  /** Loudness of the bright overtone that a wooden bar has when it is struck. */
  wood?: number
}

function play({ from, to, lengthMs, loudness, decay = 4, wood = 0 }: Tone): number[] {
  const count = Math.round((rate * lengthMs) / 1000)
  let phase = 0
  return Array.from({ length: count }, (_, index) => {
    const passed = index / count
    phase += (2 * Math.PI * from * (to / from) ** passed) / rate
    // Fades the tone in and out: one that starts or stops at full volume clicks.
    const edges = Math.min(1, index / (rate * 0.003), (count - index) / (rate * 0.012))
    const wave = Math.sin(phase) + wood * Math.exp(-14 * passed) * Math.sin(4 * phase)
    return loudness * edges * Math.exp(-decay * passed) * wave
  })
}

function wav(tones: Tone[]): Buffer {
  const parts = tones.map((tone) => ({
    at: Math.round((rate * (tone.startMs ?? 0)) / 1000),
    wave: play(tone),
  }))
  const mixed = new Float64Array(Math.max(...parts.map(({ at, wave }) => at + wave.length)))
  for (const { at, wave } of parts) {
    for (const [index, value] of wave.entries())
      mixed[at + index] = (mixed[at + index] ?? 0) + value
  }
  const file = Buffer.alloc(44 + 2 * mixed.length)
  file.write('RIFF', 0)
  file.writeUInt32LE(file.length - 8, 4)
  file.write('WAVEfmt ', 8)
  file.writeUInt32LE(16, 16)
  file.writeUInt16LE(1, 20)
  file.writeUInt16LE(1, 22)
  file.writeUInt32LE(rate, 24)
  file.writeUInt32LE(2 * rate, 28)
  file.writeUInt16LE(2, 32)
  file.writeUInt16LE(16, 34)
  file.write('data', 36)
  file.writeUInt32LE(2 * mixed.length, 40)
  mixed.forEach((value, index) => {
    file.writeInt16LE(Math.round(32767 * Math.max(-1, Math.min(1, value))), 44 + 2 * index)
  })
  return file
}

export const sounds: Record<string, Buffer> = {
  box_up: wav([
    { from: 330, to: 620, lengthMs: 130, loudness: 0.32, decay: 1.6 },
    { from: 660, to: 1240, startMs: 25, lengthMs: 105, loudness: 0.08, decay: 2 },
  ]),
  box_down: wav([{ from: 540, to: 290, lengthMs: 120, loudness: 0.28, decay: 2.4 }]),
  icon_focus: wav([{ from: 1180, to: 1120, lengthMs: 38, loudness: 0.2, decay: 5, wood: 0.25 }]),
  icon_choose: wav([
    { from: 784, to: 784, lengthMs: 170, loudness: 0.3, decay: 5, wood: 0.3 },
    { from: 1175, to: 1175, startMs: 75, lengthMs: 260, loudness: 0.34, decay: 6, wood: 0.3 },
  ]),
  short_press_like: wav([
    { from: 420, to: 980, lengthMs: 70, loudness: 0.38, decay: 1.2 },
    { from: 1400, to: 1500, startMs: 58, lengthMs: 60, loudness: 0.1, decay: 5 },
  ]),
}
