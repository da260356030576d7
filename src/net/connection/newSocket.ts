import { env } from '../../engine/env.ts';
import type { SocketAdapter, SocketLine } from './SocketAdapter.ts';
import { wsDefault } from './wsDefault.ts';
import { wsWechat } from './wsWechat.ts';

/** A socket of the platform for one more opening of a line. */
export const newSocket = (line: SocketLine): SocketAdapter => (env.miniGame ? new wsWechat(line) : new wsDefault(line));
