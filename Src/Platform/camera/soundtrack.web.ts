import { displayUri } from '../files/files.web'

/** A sound that is recorded instead of being played aloud. */
interface Soundtrack {
  tracks: MediaStreamTrack[]
  play(): void
  end(): void
}

export async function soundtrackOf(address: string): Promise<Soundtrack> {
  const context = new AudioContext()
  const file = await (await fetch(displayUri(address))).arrayBuffer()
  const sound = new AudioBufferSourceNode(context, { buffer: await context.decodeAudioData(file) })
  const recorded = context.createMediaStreamDestination()
  sound.connect(recorded)
  return {
    tracks: recorded.stream.getAudioTracks(),
    play: () => sound.start(),
    end: () => void context.close(),
  }
}
