/** The five sounds of reacting to a post or comment, like taps on a wooden bar. */
const SAMPLE_RATE = 22050

interface Tone {
  /** Pitch at the start and at the end. */
  startHz: number
  endHz: number
  startMs?: number
  lengthMs: number
  loudness: number
  /** How fast the tone fades: 0 keeps its loudness, 6 is a short knock. */
  decay?: number
  /** Loudness of the bright overtone that a wooden bar has when it is struck. */
  overtone?: number
}

function synthesize({
  startHz,
  endHz,
  lengthMs,
  loudness,
  decay = 4,
  overtone = 0,
}: Tone): number[] {
  const sampleCount = Math.round((SAMPLE_RATE * lengthMs) / 1000)
  let phase = 0
  return Array.from({ length: sampleCount }, (_, index) => {
    const progress = index / sampleCount
    phase += (2 * Math.PI * startHz * (endHz / startHz) ** progress) / SAMPLE_RATE
    // Fades the tone in and out: one that starts or stops at full volume clicks.
    const fade = Math.min(
      1,
      index / (SAMPLE_RATE * 0.003),
      (sampleCount - index) / (SAMPLE_RATE * 0.012),
    )
    const wave = Math.sin(phase) + overtone * Math.exp(-14 * progress) * Math.sin(4 * phase)
    return loudness * fade * Math.exp(-decay * progress) * wave
  })
}

function encodeWav(tones: Tone[]): Buffer {
  const parts = tones.map((tone) => ({
    start: Math.round((SAMPLE_RATE * (tone.startMs ?? 0)) / 1000),
    wave: synthesize(tone),
  }))
  const mixed = new Float64Array(Math.max(...parts.map(({ start: at, wave }) => at + wave.length)))
  for (const { start, wave } of parts) {
    for (const [index, value] of wave.entries())
      mixed[start + index] = (mixed[start + index] ?? 0) + value
  }
  const file = Buffer.alloc(44 + 2 * mixed.length)
  file.write('RIFF', 0)
  file.writeUInt32LE(file.length - 8, 4)
  file.write('WAVEfmt ', 8)
  file.writeUInt32LE(16, 16)
  file.writeUInt16LE(1, 20)
  file.writeUInt16LE(1, 22)
  file.writeUInt32LE(SAMPLE_RATE, 24)
  file.writeUInt32LE(2 * SAMPLE_RATE, 28)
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
  box_up: encodeWav([
    { startHz: 330, endHz: 620, lengthMs: 130, loudness: 0.32, decay: 1.6 },
    { startHz: 660, endHz: 1240, startMs: 25, lengthMs: 105, loudness: 0.08, decay: 2 },
  ]),
  box_down: encodeWav([{ startHz: 540, endHz: 290, lengthMs: 120, loudness: 0.28, decay: 2.4 }]),
  icon_focus: encodeWav([
    { startHz: 1180, endHz: 1120, lengthMs: 38, loudness: 0.2, decay: 5, overtone: 0.25 },
  ]),
  icon_choose: encodeWav([
    { startHz: 784, endHz: 784, lengthMs: 170, loudness: 0.3, decay: 5, overtone: 0.3 },
    {
      startHz: 1175,
      endHz: 1175,
      startMs: 75,
      lengthMs: 260,
      loudness: 0.34,
      decay: 6,
      overtone: 0.3,
    },
  ]),
  short_press_like: encodeWav([
    { startHz: 420, endHz: 980, lengthMs: 70, loudness: 0.38, decay: 1.2 },
    { startHz: 1400, endHz: 1500, startMs: 58, lengthMs: 60, loudness: 0.1, decay: 5 },
  ]),
}
