/*
 * Renders each animated film to a video file: Playwright paints the frames in a browser page and
 * ffmpeg encodes them with a looped tune. For each film make first lays down the still background,
 * then saves a poster, writes the sound to a temporary file and finally pipes frame after frame
 * into the encoder. Names on the command line limit the run; three workers share one queue of
 * films.
 */
import { execFileSync, spawn } from 'node:child_process'
import { mkdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import path from 'node:path'
import type { Page } from '@playwright/test'
import type { ClipName } from '../../backend/media/catalogue'
import { Drawing } from './drawing'
import { kiteSky, rainRickshaw } from './films/city'
import { hillClouds, riverEvening } from './films/country'
import type { Film } from './films/film'
import { catWindow, teaTime } from './films/home'
import { cricketSix } from './films/play'
import { tunes } from './music/tunes'
import { show, withPage } from './render'

/** `npx tsx scripts/media/films.ts [name …]` draws the films frame by frame. Needs ffmpeg. */
const films: Record<ClipName | 'hill-clouds', Film> = {
  'rain-rickshaw': rainRickshaw,
  'river-evening': riverEvening,
  'tea-time': teaTime,
  'kite-sky': kiteSky,
  'cricket-six': cricketSix,
  'cat-window': catWindow,
  'hill-clouds': hillClouds,
}
const media = path.join(__dirname, '../../backend/media/files')
const framesPerSecond = 24

/**
 * Starts from an empty drawing for each frame, so a frame depends only on its time and nothing
 * piles up. It uses the size and view of the stage, which makes the moving layer line up with the
 * still picture.
 */
const frameAt = ({ stage, view, width, height, act }: Film, time: number): string => {
  const moving = new Drawing(stage.width, stage.height)
  act(moving, time)
  return moving.toSvg(view, width, height)
}

/** Everything that stands still is drawn once and lies under the frames as a picture. */
async function prepare(page: Page, film: Film) {
  const { stage, view, width, height } = film
  await show(page, width, height, stage.toSvg(view, width, height))
  const still = (await page.screenshot({ type: 'png' })).toString('base64')
  const layers = `<img src="data:image/png;base64,${still}" style="position:absolute"><div id="moving" style="position:absolute"></div>`
  await show(page, width, height, layers)
}

/**
 * Needs prepare to have run on this page, since that creates the element filled here. Replacing
 * only its content spares the browser from painting the background's SVG for each frame.
 */
const draw = (page: Page, film: Film, time: number, options: { quality: number; path?: string }) =>
  page
    .evaluate(
      (svg) => {
        const moving = document.getElementById('moving')
        if (moving) moving.innerHTML = svg
      },
      frameAt(film, time),
    )
    .then(() => page.screenshot({ type: 'jpeg', ...options }))

async function make(page: Page, name: string, film: Film) {
  const isPlaylist = name === 'hill-clouds'
  const folder = path.join(media, isPlaylist ? `playlists/${name}` : 'clips')
  // Clears parts left by an earlier, longer run. The clips folder is shared by the other films and
  // must not be wiped.
  if (isPlaylist) rmSync(folder, { recursive: true, force: true })
  mkdirSync(folder, { recursive: true })
  await prepare(page, film)
  // The poster shows the moment 62 percent into the film, 7.44 s for one of 12 s. Playlists also
  // have theirs in the clips folder.
  await draw(page, film, film.seconds * 0.62, {
    quality: 76,
    path: path.join(media, 'clips', `${name}.jpg`),
  })

  const sound = path.join(tmpdir(), `${name}.wav`)
  const tune = tunes[film.tune]?.()
  // The sound needs a file of its own because the encoder's standard input is taken by the frames.
  // The film's name in it keeps parallel workers apart.
  execFileSync('ffmpeg', ['-v', 'error', '-y', '-i', '-', sound], { input: tune?.toWav(0.3) })
  // A playlist is cut every four seconds, and a segment can only begin at a key frame, so key
  // frames are forced at the same interval: change both together. A single clip gets its index
  // moved to the front, so playback can start before the download ends.
  const output = isPlaylist
    ? [
        '-hls_time',
        '4',
        '-hls_segment_type',
        'fmp4',
        '-hls_fmp4_init_filename',
        'start.mp4',
        '-hls_list_size',
        '0',
        '-force_key_frames',
        'expr:gte(t,n_forced*4)',
        '-hls_segment_filename',
        path.join(folder, 'part-%d.m4s'),
        path.join(folder, 'index.m3u8'),
      ]
    : ['-movflags', '+faststart', path.join(folder, `${name}.mp4`)]
  // Option order matters to ffmpeg: the endless loop stands before the sound and applies to it
  // alone, while the duration after the inputs ends the output.
  const encoder = spawn(
    'ffmpeg',
    [
      ...[
        '-v',
        'error',
        '-y',
        '-f',
        'image2pipe',
        '-framerate',
        String(framesPerSecond),
        '-i',
        '-',
      ],
      ...['-stream_loop', '-1', '-i', sound, '-t', String(film.seconds)],
      ...[
        '-c:v',
        'libx264',
        '-preset',
        'veryslow',
        '-crf',
        String(film.loss ?? 29),
        '-pix_fmt',
        'yuv420p',
      ],
      ...['-profile:v', 'main', '-c:a', 'aac', '-b:a', '40k', '-ac', '1', ...output],
    ],
    { stdio: ['pipe', 'inherit', 'inherit'] },
  )
  const done = new Promise((resolve) => encoder.on('close', resolve))
  // The piped pictures carry no timestamps, so they must be written strictly in order, one awaited
  // before the next. Twelve seconds make 288 frames, the last at 287/24 s.
  for (let frame = 0; frame < film.seconds * framesPerSecond; frame += 1)
    encoder.stdin.write(await draw(page, film, frame / framesPerSecond, { quality: 94 }))
  encoder.stdin.end()
  await done
  console.log(name)
}

const wanted = process.argv.slice(2)
const chosen = Object.entries(films).filter(
  ([name]) => wanted.length === 0 || wanted.includes(name),
)

/** Three at a time leave the machine usable. */
const workers = [0, 1, 2].map(async () => {
  // Taking a film from the queue happens without an await in between, so no two workers get the
  // same one.
  for (let next = chosen.shift(); next; next = chosen.shift()) {
    const [name, film] = next
    await withPage((page) => make(page, name, film))
  }
})
Promise.all(workers)
