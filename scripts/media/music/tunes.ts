/*
 * Builds eight short pieces of music in code. A builder makes a Track, lays notes and strokes on
 * it at computed start times, runs its tune through melody, sets the room and returns the Track.
 * Most pieces count time in a beat length such as 60 / 76, so a new tempo moves their parts
 * together. Pitches are in half steps, 12 to the octave. Parts are placed by absolute time and
 * don't wait for one another, so matching sums of beats are what keeps them in step.
 */
import { times } from '../drawing'
import { Track } from './synth'

/**
 * A rest is null, while 0 is a real pitch, so test against null and not for a falsy value.
 */
type Note = readonly [beats: number, halfSteps: number | null]

/**
 * Turns lengths into start times with a running clock and leaves the sound to play. With at 0.8
 * and beat 0.5, the notes [3, 7] and [1, 9] start at 0.8 and 2.3.
 */
const melody = (
  at: number,
  beat: number,
  notes: readonly Note[],
  play: (at: number, length: number, note: number) => void,
) => {
  let time = at
  for (const [beats, note] of notes) {
    if (note !== null) play(time, beats * beat, note)
    // The clock moves on for rests too, or the notes after them would come early.
    time += beats * beat
  }
}

/** Slow chords, a soft beat and rain on a tin roof. */
const tinRoof = (): Track => {
  const track = new Track(17)
  const beat = 60 / 76
  const chords = [
    [-3, 0, 4, 7],
    [-7, -3, 0, 4],
    [-5, -1, 2, 5],
    [-8, -5, -1, 4],
  ]
  for (let bar = 0; bar < 5; bar += 1) {
    const at = bar * 4 * beat
    // Five bars share four chords: bar 4 wraps to chord 0, so the piece ends on the chord it began
    // with.
    const chord = chords[bar % 4] as number[]
    track.pad(at, 4 * beat + 0.5, chord, 0.035)
    track.bass(at, 2 * beat, (chord[0] as number) - 12, 0.34)
    track.bass(at + 2.5 * beat, 1.4 * beat, (chord[0] as number) - 12, 0.24)
    for (const half of times(8, (index) => index)) {
      // Odd halves come 0.03 seconds late, which gives the shaker a slight swing while the drums
      // stay on the beat.
      track.shaker(at + half * 0.5 * beat + (half % 2 ? 0.03 : 0), 0.07)
      if (half % 4 === 0) track.drum(at + half * 0.5 * beat, 'low', 0.5)
      if (half % 4 === 2) track.drum(at + half * 0.5 * beat, 'dry', 0.3)
    }
    // Half a beat of lead and 3.5 beats of notes and rest fill the bar of four, so the figure
    // stays clear of the next one.
    melody(
      at + beat * 0.5,
      beat,
      [
        [1, (chord[2] as number) + 12],
        [0.5, (chord[3] as number) + 12],
        [1, (chord[1] as number) + 12],
        [1, null],
      ],
      (time, _length, note) => track.bell(time, note, 0.11),
    )
  }
  track.rain(0.05)
  track.room(0.34)
  return track
}

/** A bamboo flute over a drone, at the river. */
const riverFlute = (): Track => {
  const track = new Track(18)
  // Chords of 6.6 start 5.8 apart, so neighbours overlap by 0.8 and the drone has no gap.
  for (const [index, at] of [0, 5.8, 11.6].entries())
    track.pad(at, 6.6, [-12, -5, 0], 0.03 + index * 0.002)
  melody(
    0.8,
    0.5,
    [
      [3, 7],
      [1, 9],
      [2, 12],
      [1, 9],
      [3, 7],
      [1, null],
      [1, 4],
      [1, 7],
      [4, 2],
      [1, null],
      [2, 4],
      [1, 2],
      [1, 0],
      [2, -3],
      [5, 0],
      [1, null],
    ],
    (at, length, note) => track.flute(at, length * 1.04, note + 2, 0.2),
  )
  // Pitch -10 lies an octave below the tune's note 0, which the flute call raises to 2.
  for (const at of times(14, (index) => 0.8 + index * 1.2)) track.pluck(at, -10, 0.16, 0.997, 0.55)
  track.room(0.6)
  return track
}

/** One string, two drums and a long road. */
const oneString = (): Track => {
  const track = new Track(16)
  const beat = 60 / 116
  // The lengths add up to 16 beats, so the second pass at 16 * beat joins without a gap. Change
  // one and the other must follow.
  const line: Note[] = [
    [1, 0],
    [0.5, 2],
    [0.5, 4],
    [1, 7],
    [1, 4],
    [0.5, 5],
    [0.5, 4],
    [1, 2],
    [2, 0],
    [1, -3],
    [0.5, 0],
    [0.5, 2],
    [1, 4],
    [1, 2],
    [1, 0],
    [1, -3],
    [2, 0],
  ]
  for (const at of [0, 16 * beat])
    melody(at, beat, line, (time, _length, note) => track.pluck(time, note + 5, 0.42, 0.995, 0.5))
  // Counts half beats. The last, 61, falls on beat 30.5, just after the tune's final note starts
  // on beat 30.
  for (let half = 0; half < 62; half += 1) {
    const at = half * 0.5 * beat
    track.pluck(at, half % 8 === 6 ? -7 : -19 + 12, 0.13, 0.99, 0.5)
    if (half % 8 === 0 || half % 8 === 5) track.drum(at, 'low', 0.5)
    if (half % 4 === 2) track.drum(at, 'high', 0.32)
    if (half % 8 === 7) track.drum(at, 'high', 0.18)
  }
  track.room(0.22)
  return track
}

/** Big drums on the first morning of the year. */
const firstMorning = (): Track => {
  const track = new Track(15)
  const beat = 60 / 132
  // One bar in sixteen steps, four to a beat; a dot is silent. A longer string would spill into
  // the next bar.
  const pattern = 'L.h.Lhh.L.h.hhhh'
  for (let bar = 0; bar < 8; bar += 1)
    Array.from(pattern).forEach((stroke, step) => {
      const at = (bar * 4 + step / 4) * beat
      if (stroke === 'L') track.drum(at, 'low', 0.8)
      if (stroke === 'h') track.drum(at, 'high', step % 4 === 0 ? 0.42 : 0.26)
      if (step % 2 === 0) track.shaker(at, 0.09)
    })
  // Enters after one bar of drums and lasts 16 beats, which leaves the last three bars to the
  // drums.
  melody(
    4 * beat,
    beat,
    [
      [1, 12],
      [1, 12],
      [0.5, 14],
      [0.5, 12],
      [1, 9],
      [1, 7],
      [1, 9],
      [2, 12],
      [1, 16],
      [1, 14],
      [0.5, 12],
      [0.5, 14],
      [1, 12],
      [1, 9],
      [1, 7],
      [2, 9],
    ],
    (at, length, note) => track.flute(at, length, note, 0.2),
  )
  track.room(0.2)
  return track
}

/** For small things that go well. */
const smallBells = (): Track => {
  const track = new Track(14)
  const beat = 60 / 104
  const line: Note[] = [
    [0.5, 12],
    [0.5, 16],
    [0.5, 19],
    [0.5, 16],
    [0.5, 21],
    [0.5, 19],
    [1, 16],
    [0.5, 14],
    [0.5, 17],
    [0.5, 21],
    [0.5, 17],
    [1, 19],
    [1, null],
  ]
  // These are starting beats, not bar numbers. The line takes 8 beats with its closing rest, and
  // so do four roots of two beats.
  for (const bar of [0, 8, 16]) {
    melody(bar * beat, beat, line, (at, _length, note) => track.bell(at, note, 0.24))
    for (const [index, root] of [0, 5, 7, 0].entries()) {
      track.pluck((bar + index * 2) * beat, root - 12, 0.3, 0.994, 0.5)
      track.pluck((bar + index * 2 + 1) * beat, root - 5, 0.2, 0.993, 0.5)
    }
  }
  for (const half of times(46, (index) => index))
    track.shaker(half * 0.5 * beat, half % 2 ? 0.05 : 0.09)
  track.room(0.3)
  return track
}

/** Nothing happens, slowly. */
const fog = (): Track => {
  const track = new Track(17)
  const chords = [
    [-12, 0, 7, 14],
    [-15, -3, 4, 12],
    [-8, 4, 7, 11],
  ]
  for (const [index, chord] of chords.entries()) track.pad(index * 5.4, 6.6, chord, 0.05)
  // Four steps of 1.35 make 5.4, the spacing of the chords, so the tune's groups of four keep pace
  // with them.
  melody(
    1.5,
    1.35,
    [
      [1, 19],
      [1, 14],
      [1, 16],
      [1, null],
      [1, 12],
      [1, 16],
      [1, 19],
      [1, null],
      [1, 23],
      [1, 19],
    ],
    (at, _length, note) => track.bell(at, note, 0.12),
  )
  track.room(0.8)
  return track
}

/** A guitar on a roof after the power has gone. */
const roofGuitar = (): Track => {
  const track = new Track(17)
  const beat = 60 / 92
  const chords = [
    [-8, -1, 4, 8, 11],
    [-12, -5, 0, 4, 7],
    [-5, 2, 7, 11, 14],
    [-10, -3, 2, 5, 9],
  ]
  for (let bar = 0; bar < 6; bar += 1) {
    const chord = chords[bar % 4] as number[]
    // Here order is the place in the bar and step picks a note of the chord: bar 0 plays -8, 4, 8,
    // 11, 4, 8, -1, 8.
    for (const [order, step] of [0, 2, 3, 4, 2, 3, 1, 3].entries())
      track.pluck(
        (bar * 4 + order * 0.5) * beat,
        chord[step] as number,
        order % 4 === 0 ? 0.42 : 0.28,
        0.9965,
        0.5,
      )
  }
  melody(
    8 * beat,
    beat,
    [
      [2, 16],
      [1, 14],
      [1, 11],
      [3, 12],
      [1, null],
      [1, 14],
      [1, 16],
      [1, 19],
      [3, 14],
    ],
    (at, length, note) => track.flute(at, length, note, 0.09),
  )
  track.room(0.4)
  return track
}

/** The night train to Sylhet. */
const nightTrain = (): Track => {
  const track = new Track(16)
  const beat = 60 / 126
  for (let half = 0; half < 66; half += 1) {
    const at = half * 0.5 * beat
    // A root holds for 16 halves, or eight beats. Half 40 gives index 2 and root 0; the modulo
    // brings halves 64 and 65 back to the first root.
    const root = [-3, -3, 0, -5][Math.floor(half / 16) % 4] as number
    track.bass(at, 0.45 * beat, root - 12 + (half % 4 === 3 ? 12 : 0), 0.32)
    track.shaker(at, half % 4 === 2 ? 0.15 : 0.06)
    if (half % 4 === 0) track.drum(at, 'low', 0.55)
    if (half % 8 === 4 || half % 16 === 15) track.drum(at, 'dry', 0.5)
    // The middle note is a minor third, 3 half steps up, except over root 0, where it is a major
    // third: -3, 0, 4 but 0, 4, 7.
    if (half % 16 === 0)
      track.pad(at, 8 * beat + 0.4, [root, root + 3 + (root === 0 ? 1 : 0), root + 7], 0.03)
  }
  melody(
    8 * beat,
    beat,
    [
      [1.5, 9],
      [0.5, 12],
      [1, 16],
      [1, 12],
      [1.5, 14],
      [0.5, 12],
      [2, 9],
      [1, 7],
      [1, 9],
      [1, 12],
      [1, 9],
      [4, 4],
    ],
    (at, _length, note) => track.pluck(at, note, 0.34, 0.996, 0.5),
  )
  track.room(0.3)
  return track
}

/**
 * Holds builders, not finished tracks, so nothing is made until one is called, and each call
 * builds a new Track.
 */
export const tunes: Record<string, () => Track> = {
  'tin-roof': tinRoof,
  'river-flute': riverFlute,
  'one-string': oneString,
  'first-morning': firstMorning,
  'small-bells': smallBells,
  fog,
  'roof-guitar': roofGuitar,
  'night-train': nightTrain,
}
