import { clock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import * as bubbles from './bubbles.ts';
import { captureScreen } from './captureScreen.ts';
import * as encoded from './encoded.ts';
import * as errorMessages from './errorMessages.ts';
import * as moves from './moves.ts';
import * as navigation from './navigation.ts';
import * as nodes from './nodes.ts';
import * as numbers from './numbers.ts';
import * as objects from './objects.ts';
import * as random from './random.ts';
import { session } from './session.ts';
import * as texts from './texts.ts';
import * as times from './times.ts';

/** Small functions for many parts of the client. Some of them are unused so far. */
export const dovTools = {
  ...numbers,
  ...times,
  ...texts,
  ...objects,
  ...random,
  ...encoded,
  ...moves,
  ...errorMessages,
  ...bubbles,
  ...nodes,
  ...navigation,
  captureScreen,

  lastLogTime: 0,

  /**
   * In debug mode, logs the values together with the seconds since the previous call. Called only while somebody
   * measures how long something takes.
   */
  LogTime(...values: unknown[]): void {
    const now = clock.now();
    if (session.debug()) log.error(...values, (now - this.lastLogTime) / 1000);
    this.lastLogTime = now;
  },

  /**
   * Deletes all files in a folder of the native shell. Unused so far; for features that keep files of their own on the
   * device.
   */
  removeAllFileWithPath(folder: string): void {
    if (!env.native) return;
    for (const file of hub.shellPictures.listFiles(folder)) hub.shellPictures.removeFile(file);
  },
};
