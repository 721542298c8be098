import { loadableUrl } from '../files/files.web'

/** A sound that is recorded instead of being played aloud. */
interface Soundtrack {
  tracks: MediaStreamTrack[]
  play(): void
  close(): void
}

export async function loadSoundtrack(url: string): Promise<Soundtrack> {
  const context = new AudioContext()
  const file = await (await fetch(loadableUrl(url))).arrayBuffer()
  const sound = new AudioBufferSourceNode(context, { buffer: await context.decodeAudioData(file) })
  const output = context.createMediaStreamDestination()
  sound.connect(output)
  return {
    tracks: output.stream.getAudioTracks(),
    play: () => sound.start(),
    close: () => void context.close(),
  }
}
