import { clock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import * as bubbles from './bubbles.ts';
import { captureScreen } from './captureScreen.ts';
import * as encoded from './encoded.ts';
import * as errorMessages from './errorMessages.ts';
import * as moves from './moves.ts';
import * as navigation from './navigation.ts';
import * as numbers from './numbers.ts';
import * as objects from './objects.ts';
import * as random from './random.ts';
import { session } from './session.ts';
import * as texts from './texts.ts';
import * as times from './times.ts';

/** The small operations that every screen and table uses. */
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
  ...navigation,
  captureScreen,

  lastLogTime: 0,

  /** Writes the values with the seconds since the call before. */
  LogTime(...values: unknown[]): void {
    const now = clock.now();
    if (session.debug()) log.error(...values, (now - this.lastLogTime) / 1000);
    this.lastLogTime = now;
  },
};
