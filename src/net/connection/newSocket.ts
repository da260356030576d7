import { env } from '../../engine/env.ts';
import type { SocketAdapter, SocketCounter } from './SocketAdapter.ts';
import { wsDefault } from './wsDefault.ts';
import { wsWechat } from './wsWechat.ts';

/** Creates the platform's kind of socket. A connection needs a new one each time it is opened. */
export const newSocket = (counter: SocketCounter): SocketAdapter =>
  env.miniGame ? new wsWechat(counter) : new wsDefault(counter);
