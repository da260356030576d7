import type { WebSocket } from 'ws';
import { readJson } from '../src/core/tools/encoded.ts';
import { ByteBuffer } from '../src/core/wire/ByteBuffer.ts';
import { packFrame, xorBytes } from '../src/core/wire/frame.ts';
import { descriptionOf, findMessage, Hall, percentFields, type RequestName } from '../src/core/wire/hallMessages.ts';
import { HEAD_SIZE, MessageHead } from '../src/core/wire/MessageHead.ts';
import { changeTexts, escapeText, PERCENT_TEXTS, unescapeText } from '../src/core/wire/percentTexts.ts';
import { utf8Api } from '../src/core/wire/UTF8Api.ts';
import { clock } from '../src/engine/clock.ts';
import { log } from '../src/engine/log.ts';
import { checkFields } from './checkFields.ts';
import { findDesk } from './Desk.ts';
import { BROKEN_HANDLER, NOT_SIGNED_IN, UNKNOWN_MESSAGE, WRONG_FIELDS } from './errorIds.ts';
import type { HallServer } from './HallServer.ts';
import { type Answer, refuse } from './handler.ts';
import { beginAnswer, endAnswer } from './missedPushes.ts';
import type { Player } from './Players.ts';
import { Receipts } from './Receipts.ts';

/** The highest id of hall messages. Higher ids belong to table messages: 1000 × game id + operation. */
const LAST_HALL_ID = 1_000_000;
/** Values of `TM` in a message's head. */
const [HALL_MESSAGE, TABLE_MESSAGE] = [1, 2];
/** The websocket close code for a client that sends broken frames. */
const PROTOCOL_ERROR = 1002;

/** The part of the websocket interface that the server uses. */
export type SocketLike = Pick<WebSocket, 'on' | 'send' | 'ping' | 'close' | 'terminate'>;

/** The websocket connection of one client. */
export class Connection {
  /** The player who is signed in on this connection; undefined before their login and after their session was ended. */
  player?: Player;
  /** While true, the connection stays open, but messages are neither received nor sent. */
  muted = false;
  readonly since = clock.now();
  private lastMessageId = 0;
  private readonly receipts: Receipts;

  constructor(
    readonly clientId: number,
    private readonly socket: SocketLike,
    private readonly hall: HallServer,
  ) {
    this.receipts = new Receipts(socket);
    const logError = (error: Error) => log.error(`client ${clientId}:`, error);
    socket.on('message', (data) => void this.receive(new Uint8Array(data as Buffer)).catch(logError));
    socket.on('error', logError);
  }

  /** Sends a message to the client. `desk` is the id that is written in front of a table message's body. */
  send(id: number, content: object | Uint8Array, callbackId = 0, desk = 0): void {
    if (this.muted) return;

    const isBinary = content instanceof Uint8Array;
    const body = isBinary ? content : jsonBody(id, content);
    const isForTable = id > LAST_HALL_ID;
    const head = Object.assign(new MessageHead(), {
      TM: isBinary && isForTable ? TABLE_MESSAGE : HALL_MESSAGE,
      Id: ++this.lastMessageId,
      Uid: this.player?.user_id ?? 0,
      CallbackId: callbackId,
      SendTime: clock.now(),
      FuncId: id,
    });
    this.socket.send(packFrame(head, isForTable ? withDesk(desk, body) : body));
  }

  /**
   * Calls `callback` once the client has received everything sent so far. Never calls it if the connection is muted.
   */
  afterDelivery(callback: () => void): void {
    if (!this.muted) this.receipts.afterDelivery(callback);
  }

  /** Drops the connection without a closing handshake. */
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

    const body = xorBytes(frame, head.Check, HEAD_SIZE).subarray(HEAD_SIZE);
    const answer = await this.answer(head, body);
    // Requests without a callback id get no reply, because the client would mistake it for a push message.
    if (answer && head.CallbackId) this.send(head.FuncId, answer, head.CallbackId, head.Key);

    // Items that the request gave to the player stay stored until the client has received the reply.
    const discardStoredItems = this.player && endAnswer(this.player);
    if (discardStoredItems) this.afterDelivery(discardStoredItems);
  }

  /** Handles a request and returns its reply. Returns undefined if there is none, as for table messages. */
  private async answer(head: MessageHead, bytes: Uint8Array): Promise<Answer> {
    const id = head.FuncId;
    const { hall } = this;

    // The login itself identifies the player by the token that the client got from the HTTP API.
    const isLogin = id === Hall.logIn.id;
    const player = isLogin ? hall.players.findByToken(head.Uid, head.Token) : this.player;
    if (!player) {
      // The client would mistake a refusal for the server's time, which is the normal reply to a keepalive.
      return id === Hall.keepAlive.id ? undefined : refuse(NOT_SIGNED_IN);
    }

    if (id > LAST_HALL_ID) return this.forwardToDesk(player, head, bytes);

    const name = findMessage(id)?.name as RequestName | undefined;
    const handler = name && hall.handlers[name];
    if (!handler) {
      log.warn(`message ${name ?? id} has no handler`);
      return refuse(UNKNOWN_MESSAGE);
    }

    const fields = readFields(id, bytes);
    if (!fields) return refuse(WRONG_FIELDS);

    beginAnswer(player);
    try {
      const answer = await handler({ head, fields, bytes, player, connection: this, hall });
      const isJson = !!answer && !(answer instanceof Uint8Array);
      return isJson ? { ret: 1, err_id: 0, ...answer } : answer;
    } catch (error) {
      log.error(`message ${name}:`, error);
      return refuse(BROKEN_HANDLER);
    }
  }

  /** Passes a table message to its desk. Table messages get no direct reply. */
  private forwardToDesk(player: Player, { FuncId, Key }: MessageHead, body: Uint8Array): undefined {
    const desk = findDesk(this.hall, Key);
    const [gameId, operation] = [Math.floor(FuncId / 1000), FuncId % 1000];
    if (desk?.plan.gameId === gameId) desk.handleRequest(player, operation, body);
    else log.warn(`message ${FuncId} is for no desk`);
  }
}

/** Reads the header of a frame. Returns undefined if the padding, the check byte or the size is wrong. */
function readHead(frame: Uint8Array): MessageHead | undefined {
  if (frame.length < HEAD_SIZE) return undefined;
  const head = new MessageHead();
  head.decode(frame);
  const isValid = head.encode().every((byte, index) => byte === frame[index]);
  return isValid && head.Size === frame.length - HEAD_SIZE ? head : undefined;
}

/** Reads and checks the body of a request; returns undefined if it doesn't match its description. */
function readFields(id: number, bytes: Uint8Array): object | undefined {
  if (id === Hall.keepAlive.id) return {};

  try {
    const description = descriptionOf(id);
    if (!description) {
      if (bytes.length) throw new TypeError('it has no body');
      return {};
    }

    // Some texts are sent with percent escapes.
    const received = changeTexts(readJson(bytes), percentFields[id], unescapeText);
    return checkFields(description, received);
  } catch (error) {
    log.warn(`message ${findMessage(id)?.name} is not as described:`, error);
    return undefined;
  }
}

/** Encodes the content of a hall message. Some texts are sent with percent escapes. */
function jsonBody(id: number, content: object): Uint8Array {
  const paths = PERCENT_TEXTS[id];
  const message = paths ? changeTexts(structuredClone(content), paths, escapeText) : content;
  return utf8Api.encodeUtf8(JSON.stringify(message));
}

/** Puts the desk's id, as eight bytes, in front of the body. */
function withDesk(desk: number, body: Uint8Array): Uint8Array {
  const buffer = new ByteBuffer(undefined, 8 + body.length);
  buffer.writeInt64(desk);
  buffer.writeArray(body);
  return buffer.getData();
}
