import type { WebSocket } from 'ws';
import { ByteBuffer } from '../src/core/wire/ByteBuffer.ts';
import { packFrame, xorBytes } from '../src/core/wire/frame.ts';
import { HEAD_SIZE, MessageHead } from '../src/core/wire/MessageHead.ts';
import {
  changeTexts,
  escapeText,
  PERCENT_REQUEST_TEXTS,
  PERCENT_TEXTS,
  unescapeText,
} from '../src/core/wire/percentTexts.ts';
import { utf8Api } from '../src/core/wire/UTF8Api.ts';
import { clock } from '../src/engine/clock.ts';
import { log } from '../src/engine/log.ts';
import { BROKEN_HANDLER, NOT_SIGNED_IN, UNKNOWN_MESSAGE } from './errorIds.ts';
import type { HallServer } from './HallServer.ts';
import { type Answer, refuse } from './handler.ts';
import type { Player } from './Players.ts';

const KEEPALIVE = 6;
const LOGIN = 100001;
/** Ids above are table messages: 1000 × game id + operation. */
const LAST_HALL_ID = 1_000_000;
const PROTOCOL_ERROR = 1002;

/** What the server needs of a socket. */
export type Line = Pick<WebSocket, 'on' | 'send' | 'close' | 'terminate'>;

/** One client on the socket. */
export class Connection {
  /** Who signed in here, until they do so elsewhere. */
  player?: Player;
  /** The line stands, but nothing is heard and nothing said. */
  muted = false;
  private sent = 0;

  constructor(
    readonly clientId: number,
    private readonly socket: Line,
    private readonly hall: HallServer,
  ) {
    const failed = (error: Error) => log.error(`client ${clientId}:`, error);
    socket.on('message', (data) => void this.receive(new Uint8Array(data as Buffer)).catch(failed));
    socket.on('error', failed);
  }

  /** `desk` goes before the body of a table message. */
  send(id: number, content: object | Uint8Array, callbackId = 0, desk = 0): void {
    if (this.muted) return;
    const binary = content instanceof Uint8Array;
    const body = binary ? content : jsonBody(id, content);
    const head = Object.assign(new MessageHead(), {
      TM: binary && id > LAST_HALL_ID ? 2 : 1,
      Id: ++this.sent,
      Uid: this.player?.user_id ?? 0,
      CallbackId: callbackId,
      SendTime: clock.now(),
      FuncId: id,
    });
    this.socket.send(packFrame(head, id > LAST_HALL_ID ? withDesk(desk, body) : body));
  }

  /** Cuts the line without a goodbye. */
  drop(): void {
    this.socket.terminate();
  }

  private async receive(frame: Uint8Array): Promise<void> {
    if (this.muted) return;
    const head = readHead(frame);
    if (!head) {
      log.warn(`client ${this.clientId}: broken frame of ${frame.length} bytes`);
      this.socket.close(PROTOCOL_ERROR);
      return;
    }
    const answer = await this.answer(head, xorBytes(frame, head.Check, HEAD_SIZE).subarray(HEAD_SIZE));
    // Without a callback id the reply would pass for a push.
    if (answer && head.CallbackId) this.send(head.FuncId, answer, head.CallbackId, head.Key);
  }

  private async answer(head: MessageHead, bytes: Uint8Array): Promise<Answer> {
    const id = head.FuncId;
    const { hall } = this;
    const player = id === LOGIN ? hall.players.signedIn(head.Uid, head.Token) : this.player;
    // A refusal would be read as a time.
    if (!player) return id === KEEPALIVE ? undefined : refuse(NOT_SIGNED_IN);
    if (id > LAST_HALL_ID) {
      hall.tables.get(head.Key)?.hear(player.user_id, id % 1000, bytes);
      return undefined;
    }
    const handler = hall.handlers[id];
    if (!handler) {
      log.warn(`message ${id} has no handler`);
      return refuse(UNKNOWN_MESSAGE);
    }
    try {
      const fields = head.TM === 1 && id !== KEEPALIVE ? readFields(id, bytes) : {};
      const answer = await handler({ head, fields, bytes, player, connection: this, hall });
      return !answer || answer instanceof Uint8Array ? answer : { ret: 1, err_id: 0, ...answer };
    } catch (error) {
      log.error(`message ${id}:`, error);
      return refuse(BROKEN_HANDLER);
    }
  }
}

/** Nothing when pads, check byte or size are wrong. */
function readHead(frame: Uint8Array): MessageHead | undefined {
  if (frame.length < HEAD_SIZE) return undefined;
  const head = new MessageHead();
  head.decode(frame);
  const sound = head.encode().every((byte, at) => byte === frame[at]);
  return sound && head.Size === frame.length - HEAD_SIZE ? head : undefined;
}

function readFields(id: number, bytes: Uint8Array): any {
  // A request without fields has no body, or one flag byte.
  if (bytes.length < 2) return {};
  return changeTexts(JSON.parse(utf8Api.decodeUtf8(bytes)), PERCENT_REQUEST_TEXTS[id], unescapeText);
}

function jsonBody(id: number, content: object): Uint8Array {
  const paths = PERCENT_TEXTS[id];
  const message = paths ? changeTexts(structuredClone(content), paths, escapeText) : content;
  return utf8Api.encodeUtf8(JSON.stringify(message));
}

function withDesk(desk: number, body: Uint8Array): Uint8Array {
  const buffer = new ByteBuffer(undefined, 8 + body.length);
  buffer.writeInt64(desk);
  buffer.writeArray(body);
  return buffer.getData();
}
