/*
 * Makes music by arithmetic and writes it as a WAV file with one channel. Each instrument gives
 * play a function for its sound, and play adds the values to one shared array, so notes may
 * overlap and come in any order of time. The room works on what is already there, so call it after
 * the instruments that should echo and before toWav.
 */
import { Random } from '../drawing'

export const sampleRate = 32000

const RICH = [1, 0.45, 0.22, 0.1, 0.05]

/** The frequency of a note, counted in half steps from the middle C. */
export const pitch = (halfSteps: number): number => 261.63 * 2 ** (halfSteps / 12)

/** A piece of music that instruments are added to. Times are in seconds. */
export class Track {
  /**
   * Sums may go beyond 1 here; toWav brings them back into range.
   */
  readonly samples: Float32Array
  /**
   * The instruments share this, so a new noisy note changes the noise of the notes added after it.
   */
  private readonly random = new Random(17)

  constructor(readonly seconds: number) {
    this.samples = new Float32Array(Math.round(seconds * sampleRate))
  }

  /**
   * A sound that runs past the end is cut there, and one that starts after it adds nothing. The
   * function is called in order, once for each sample, and the instruments that carry values along
   * rely on that.
   */
  private play(at: number, seconds: number, sound: (time: number, index: number) => number) {
    const start = Math.round(at * sampleRate)
    const count = Math.min(Math.round(seconds * sampleRate), this.samples.length - start)
    for (let index = 0; index < count; index += 1)
      this.samples[start + index] =
        (this.samples[start + index] ?? 0) + sound(index / sampleRate, index)
  }

  /** A plucked string: a burst of noise that runs around a loop and softens at each turn. */
  pluck(at: number, note: number, volume = 0.4, ring = 0.996, bright = 0.5) {
    // The length of the loop sets the pitch: middle C gives 32000 / 261.63, rounded to 122
    // samples.
    const loop = Float32Array.from({ length: Math.round(sampleRate / pitch(note)) }, () =>
      this.random.between(-1, 1),
    )
    let before = 0
    this.play(at, 2.2, (time, index) => {
      const place = index % loop.length
      const value = loop[place] ?? 0
      const next = loop[(place + 1) % loop.length] ?? 0
      // Mixing neighbours wears down the sharp edges first, so the tone grows duller. A ring below
      // 1 lets it die away.
      loop[place] = ring * (value * bright + next * (1 - bright))
      before += (value - before) * 0.6
      return before * volume * Math.min(1, (2.2 - time) * 4)
    })
  }

  flute(at: number, seconds: number, note: number, volume = 0.2) {
    let phase = 0
    let breath = 0
    this.play(at, seconds, (time) => {
      const vibrato = 1 + 0.006 * Math.sin(time * 33) * Math.min(1, time * 2.5)
      // The phase is summed up step by step because the vibrato keeps changing the pitch; time
      // multiplied by pitch would make it jump.
      phase += (2 * Math.PI * pitch(note) * vibrato) / sampleRate
      breath += (this.random.between(-1, 1) - breath) * 0.25
      const shape = Math.min(1, time * 14) * Math.min(1, (seconds - time) * 9)
      const tone = Math.sin(phase) + 0.28 * Math.sin(2 * phase) + 0.1 * Math.sin(3 * phase)
      return shape * volume * (tone + breath * 0.16)
    })
  }

  /** Soft voices that swell and fade, for chords behind everything else. */
  pad(at: number, seconds: number, notes: readonly number[], volume = 0.06) {
    for (const note of notes)
      for (const detune of [-0.06, 0.07]) {
        // Two voices slightly apart beat against each other, about twice a second at middle C.
        const step = (2 * Math.PI * pitch(note + detune)) / sampleRate
        this.play(at, seconds, (time, index) => {
          // Rise and fall take 0.7 seconds each, so a chord of 1 second reaches only about half
          // its loudness.
          const shape = Math.min(1, time / 0.7) * Math.min(1, (seconds - time) / 0.7)
          const tone = RICH.reduce(
            (sum, part, order) => sum + part * Math.sin(step * index * (order + 1)),
            0,
          )
          return shape * volume * tone
        })
      }
  }

  bell(at: number, note: number, volume = 0.2) {
    // The upper tones are not whole multiples of the base, which sounds like metal, and they fade
    // sooner.
    const base = pitch(note)
    this.play(
      at,
      1.6,
      (time) =>
        volume *
        (Math.sin(2 * Math.PI * base * time) * Math.exp(-time * 3.4) +
          0.4 * Math.sin(2 * Math.PI * base * 2.76 * time) * Math.exp(-time * 7) +
          0.2 * Math.sin(2 * Math.PI * base * 5.4 * time) * Math.exp(-time * 13)),
    )
  }

  /** A hand drum: "low" bends down, "high" rings, "dry" is a tap on the rim. */
  drum(at: number, kind: 'low' | 'high' | 'dry', volume = 0.5) {
    // The low drum starts near 172 Hz and sinks to 62, because the added phase grows ever more
    // slowly.
    const sounds = {
      low: (time: number) =>
        Math.sin(2 * Math.PI * (62 * time + 5 * (1 - Math.exp(-time * 22)))) * Math.exp(-time * 9),
      high: (time: number) =>
        (Math.sin(2 * Math.PI * 392 * time) + 0.5 * Math.sin(2 * Math.PI * 787 * time)) *
        Math.exp(-time * 17) *
        0.5,
      dry: (time: number) => this.random.between(-1, 1) * Math.exp(-time * 90) * 0.5,
    }
    this.play(
      at,
      0.6,
      (time) =>
        volume * (sounds[kind](time) + this.random.between(-1, 1) * Math.exp(-time * 260) * 0.25),
    )
  }

  shaker(at: number, volume = 0.1) {
    let before = 0
    this.play(at, 0.12, (time) => {
      const noise = this.random.between(-1, 1)
      // The difference between neighbouring values takes out the low part of the noise and leaves
      // the hiss.
      const hiss = noise - before
      before = noise
      return hiss * volume * Math.exp(-time * 46)
    })
  }

  bass(at: number, seconds: number, note: number, volume = 0.3) {
    const step = (2 * Math.PI * pitch(note)) / sampleRate
    this.play(at, seconds, (time, index) => {
      const shape =
        Math.min(1, time * 60) * Math.exp(-time * 2) * Math.min(1, (seconds - time) * 20)
      return volume * shape * (Math.sin(step * index) + 0.3 * Math.sin(2 * step * index))
    })
  }

  rain(volume = 0.05) {
    let low = 0
    this.play(0, this.seconds, (time) => {
      low += (this.random.between(-1, 1) - low) * 0.35
      // At 32000 samples a second this makes about 51 drops, each one sample long.
      const drop = this.random.chance(0.0016) ? this.random.between(-3, 3) : 0
      return volume * (low + drop) * (1 + 0.2 * Math.sin(time * 0.9))
    })
  }

  /** A room around the music: echoes that come back softer and duller. */
  room(size = 0.3) {
    // The lines differ in length so that their echoes do not fall together.
    const echoes = [0.0297, 0.0371, 0.0411, 0.0437].map((delay) => ({
      line: new Float32Array(Math.round(delay * 2.3 * sampleRate)),
      soft: 0,
    }))
    this.samples.forEach((dry, index) => {
      let wet = 0
      for (const echo of echoes) {
        const place = index % echo.line.length
        // Read before it is overwritten below: this value went in one full line ago. The factor
        // 0.78 makes each return weaker.
        const back = echo.line[place] ?? 0
        echo.soft += (back - echo.soft) * 0.45
        echo.line[place] = dry + echo.soft * 0.78
        wet += back
      }
      this.samples[index] = dry + (wet / echoes.length) * size
    })
  }

  /** The file as a WAV, at an even loudness and with soft ends. */
  toWav(loudness = 0.8): Buffer {
    // The floor of 0.001 keeps silence from being divided by zero.
    const peak = this.samples.reduce((most, value) => Math.max(most, Math.abs(value)), 0.001)
    const data = Buffer.alloc(44 + this.samples.length * 2)
    data.write('RIFF', 0)
    // The size leaves out the 8 bytes up to and including itself.
    data.writeUInt32LE(data.length - 8, 4)
    data.write('WAVEfmt ', 8)
    data.writeUInt32LE(16, 16)
    data.writeUInt16LE(1, 20)
    data.writeUInt16LE(1, 22)
    data.writeUInt32LE(sampleRate, 24)
    data.writeUInt32LE(sampleRate * 2, 28)
    data.writeUInt16LE(2, 32)
    data.writeUInt16LE(16, 34)
    data.write('data', 36)
    data.writeUInt32LE(this.samples.length * 2, 40)
    this.samples.forEach((value, index) => {
      // Fades in over 0.05 seconds and out over 0.75.
      const ends = Math.min(1, index / 1600, (this.samples.length - index) / 24000)
      // Keep loudness at 1 or below: a larger value can leave the 16-bit range, and the write then
      // throws.
      data.writeInt16LE(Math.round((value / peak) * loudness * ends * 32767), 44 + index * 2)
    })
    return data
  }
}
