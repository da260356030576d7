import { clock } from '../clock.ts';
import { log } from '../log.ts';
import type { WebSpeaker } from '../sound/WebSpeaker.ts';
import { releaseImages } from '../view/canvas.ts';
import { KEEP_DURATION } from '../view/flat/FlatPainter.ts';
import type { Screen } from '../view/Screen.ts';
import { freeCopiedCanvases } from './freeCopiedCanvases.ts';
import { host } from './host.ts';

/** How often images are removed from memory, in milliseconds. They are only needed while pictures are painted. */
const IMAGE_INTERVAL = 300_000;
/** When memory is low, everything is released that hasn't been shown for this time, in milliseconds. */
const MIN_HIDDEN = 5000;

/** Phones end a mini-game that takes too much memory, so everything that isn't needed is released early. */
export function saveMemory(screen: Screen, speaker: WebSpeaker): void {
  freeCopiedCanvases(screen.context);
  // The drawing library would unload textures that are covered for a minute, and copy them again from their canvases when
  // they are shown. As these are empty by then, only `screen.tidy` may release textures.
  screen.renderer.gc.maxUnusedTime = Number.POSITIVE_INFINITY;

  clock.every(IMAGE_INTERVAL, releaseImages);
  host.onMemoryWarning(() => {
    log.info('memory is low');
    screen.tidy(clock.now() + KEEP_DURATION - MIN_HIDDEN);
    speaker.releaseSounds();
    releaseImages();
  });
}
