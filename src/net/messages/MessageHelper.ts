import { AppConfig } from '../../core/config/AppConfig.ts';
import { CallBackHelper, type Callback } from '../../core/events/CallBackHelper.ts';
import { combineStops } from '../../core/events/combineStops.ts';
import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { readJson } from '../../core/tools/encoded.ts';
import { ByteBuffer } from '../../core/wire/ByteBuffer.ts';
import { packFrame, xorBytes } from '../../core/wire/frame.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { MessageHead } from '../../core/wire/MessageHead.ts';
import { type MessageC2S, MessageError, type MsgDecoder } from '../../core/wire/messages.ts';
import { app } from '../../engine/app.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { Heartbeat, TIMED_OUT } from './Heartbeat.ts';

declare module '../../hub.ts' {
  interface Hub {
    msgHelper: MessageHelper;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    on_deal_hallmsg: [id: number, message: unknown];
    on_deal_gamemsg: [id: number, message: any];
  }
}

/** Higher IDs are table messages: 1000 × game ID + operation. */
const LAST_HALL_ID = 1_000_000;
const TABLE_TYPE = 2;
/** The body of a table message begins with the ID of the desk, which takes this many bytes. */
const DESK_ID_SIZE = 8;
/** The only messages that are sent before the login is complete. */
const LOGIN_IDS: number[] = [Hall.logIn.id, Hall.completeLogin.id];
const NEEDS_NO_REPLY = [Hall.sendBroadcast.id, 3011];
/** These messages are sent every few seconds and would hide everything else in the log. */
const UNLOGGED: number[] = [Hall.keepAlive.id, Hall.getPlayerCounts.id];
/** Table operation that requests a new login, from any desk. */
const LOG_IN_AGAIN = 77;

const EMPTY_RESPONSE = 2;

const DEFAULT_TIMEOUT = 5;
/** The network delay that is shown without a connection, in milliseconds. */
const DELAY_WHEN_OFFLINE = 640;
/**
 * Additional wait before a connection or request is treated as failed, in milliseconds. A page that was suspended uses
 * it to read the messages that arrived in the meantime.
 */
const READ_DELAY = 100;

interface KeptRequest {
  request: Parameters<MessageHelper['sendMsg']>;
  /** Number of the connection on which it was sent; null if it hasn't been sent. */
  sentOn: number | null;
}

/** Sends all requests, passes each response to its callback, and sends an event for every other message. */
export class MessageHelper extends Heartbeat {
  private hallDecoder: MsgDecoder | null = null;
  private gameDecoder: MsgDecoder | null = null;
  /** Requests that are sent again after each reconnect until they get a response. */
  private readonly msgCache = new Map<number, KeptRequest>();
  connections = 0;
  private msgAutoID = 0;
  private msgHeadUid = 0;
  private msgHeadToken = 0;
  private readonly callBackHelper = new CallBackHelper();

  /** Checks the connection every second, and sends a keepalive every three seconds. */
  wake(): Stop {
    let stopCheck: Stop = () => {};
    return combineStops(
      EventHelper.listen(this),
      clock.every(1000, () => {
        stopCheck = clock.after(READ_DELAY, () => this.checkAlive());
      }),
      () => stopCheck(),
      clock.every(3000, () => this.sendRegularKeepalive()),
    );
  }

  // ---- sending

  /**
   * `callback` gets the response, or a `MessageError` if none arrives within `timeout` seconds. While the player is
   * signed out, all requests except logins are dropped and their callbacks never run. With `keepForLogin`, the request
   * has no time limit: it is sent after the next login, and again after each reconnect until it gets a response.
   */
  sendMsg(
    key: number,
    module: number,
    message: MessageC2S,
    callback?: Callback | null,
    timeout = DEFAULT_TIMEOUT,
    keepForLogin = false,
  ): void {
    const funcId = 1000 * module + message.GetFuncID();
    // A kept request needs an ID so that its response can be matched, even if there is no callback.
    const ignoreResponse = keepForLogin ? () => {} : null;
    const callbackId = this.getCallBackID(callback ?? ignoreResponse);

    if (keepForLogin) {
      const sentOn = globalData.loginState ? this.connections : null;
      this.msgCache.set(callbackId, { request: [key, module, message, callback, timeout, keepForLogin], sentOn });
      log.debug('cache msg:', funcId);
    }

    const canSend = globalData.loginState || LOGIN_IDS.includes(funcId);
    if (!canSend) {
      log.debug('sendMsg(连接未登陆):', funcId);
      return;
    }

    const head = this.createHead(message.GetTM(), funcId, callbackId, key);
    logMessage('send', funcId, message);
    hub.netHelper.send(packFrame(head, message.Encode()));

    const hasTimeLimit = callbackId > 0 && !keepForLogin;
    if (!hasTimeLimit) return;

    // The second timer gives a page that was suspended the time to read the messages that have arrived meanwhile.
    const timeLimit = 1000 * (timeout > 0 ? timeout : DEFAULT_TIMEOUT);
    clock.after(timeLimit - READ_DELAY, () => {
      clock.after(READ_DELAY, () => this.handleTimeout(callbackId, funcId));
    });
  }

  private createHead(type: number, funcId: number, callbackId: number, key: number): MessageHead {
    const head = new MessageHead();
    head.TM = type;
    head.Id = this.getMsgAutoID();
    head.Uid = this.msgHeadUid;
    head.Token = this.msgHeadToken;
    head.CallbackId = callbackId;
    head.Key = key;
    head.SendTime = globalData.getServerTime();
    head.FuncId = funcId;
    head.RT = this.getMsgRT(head);
    return head;
  }

  getMsgAutoID(): number {
    return ++this.msgAutoID;
  }

  /** Stores a callback and returns the number by which its response is matched, or 0 if there is no callback. */
  getCallBackID(callback?: Callback | null): number {
    return callback ? this.callBackHelper.saveCallback(null, callback)! : 0;
  }

  /** Returns 1 if the server has to respond, otherwise 0. */
  getMsgRT(head: MessageHead): number {
    return head.TM === TABLE_TYPE || NEEDS_NO_REPLY.includes(head.FuncId) ? 0 : 1;
  }

  setHeadUid(uid: number): void {
    this.msgHeadUid = uid;
  }

  setHeadToken(token: number): void {
    this.msgHeadToken = token;
  }

  getHeadToken(): number {
    return this.msgHeadToken;
  }

  /** Passes an error to the callback of a request, unless the response has arrived in the meantime. */
  private handleTimeout(callbackId: number, funcId: number): void {
    const isWaiting = this.callBackHelper.containKey(callbackId);
    if (!isWaiting) return;

    log.debug('msg out time funcid =', funcId);
    this.callBackHelper.dealCallback(callbackId, new MessageError(TIMED_OUT));
  }

  // ---- receiving

  setHallDecoder(decoder: MsgDecoder): void {
    this.hallDecoder = decoder;
  }

  setGameDecoder(decoder: MsgDecoder | null): void {
    this.gameDecoder = decoder;
  }

  /** Called with every message of the server: a header, and a body that is scrambled with the header's check byte. */
  @listen_method(EventName.on_net_message)
  dealMsg(bytes: Uint8Array): void {
    this.last_time = clock.now();

    const head = new MessageHead();
    head.decode(bytes);
    this.DecodeBody(head.Check, bytes, head.headSize);

    const isTableMessage = head.FuncId > LAST_HALL_ID;
    if (isTableMessage) {
      this.dealTableMessage(head, bytes);
      return;
    }

    const body = bytes.subarray(head.headSize, head.headSize + head.Size);
    this.dispatchMessage(head, head.FuncId, this.hallDecoder, body);
  }

  /** Restores the scrambled body of a message in place. `key` is the header's check byte. */
  DecodeBody(key: number, bytes: Uint8Array, start = 0): void {
    xorBytes(bytes, key, start);
  }

  readInt64(bytes: Uint8Array): number {
    return ByteBuffer.bytes2Long(bytes);
  }

  /** Handles a message of a table. Messages of other desks than the player's are ignored. */
  private dealTableMessage(head: MessageHead, bytes: Uint8Array): void {
    const operation = head.FuncId % 1000;
    const deskIdStart = head.headSize;
    const bodyStart = deskIdStart + DESK_ID_SIZE;
    const bodyEnd = head.headSize + head.Size;
    head.Key = this.readInt64(bytes.subarray(deskIdStart, bodyStart));

    const { deskID } = globalData;
    const isFromOtherDesk = deskID !== 0 && head.Key !== deskID;
    if (isFromOtherDesk && operation !== LOG_IN_AGAIN) {
      log.error('非当前牌桌消息  head.Key=', head.Key, 'globalData.deskID=', deskID, 'funcid=', operation);
      return;
    }

    this.dispatchMessage(head, operation, this.gameDecoder, bytes.subarray(bodyStart, bodyEnd));
  }

  /** Decodes a message and passes it to the callback of its request or, if it is a push message, to all listeners. */
  private dispatchMessage(head: MessageHead, id: number, decoder: MsgDecoder | null, body: Uint8Array): void {
    if (!decoder) {
      log.debug('dealMsg error decode is null');
      return;
    }

    const message = head.Size > 0 ? decodeMessage(head, id, decoder, body) : new MessageError(EMPTY_RESPONSE);
    if (message?.__retErr && AppConfig.DEBUG_ERROR) log.error('dealMsg error msgSize = 0 funid =', head.FuncId);
    logMessage('received', head.FuncId, message);

    // A kept request isn't sent again after the next login, because it has got its response.
    this.msgCache.delete(head.CallbackId);
    if (head.CallbackId) this.callBackHelper.dealCallback(head.CallbackId, message);
    else if (head.FuncId > LAST_HALL_ID) eventMananger.sendEvent(EventName.on_deal_gamemsg, id, message);
    else eventMananger.sendEvent(EventName.on_deal_hallmsg, id, message);
  }

  // ---- the connection

  @listen_method(EventName.on_net_connect)
  on_net_connect(result: number): void {
    const isConnected = result === 1;
    if (!isConnected) return;

    this.connections++;
    this.last_time = clock.now();
    globalData.store({ netState: true });
    app.connected.emit();
  }

  @listen_method(EventName.on_net_disconnect)
  on_net_disconnect(): void {
    globalData.store({ netState: false, netDelayTime: DELAY_WHEN_OFFLINE });
    eventMananger.sendEvent(EventName.on_net_delay_change);
  }

  /** Sends the kept requests after a login. Each gets a new ID, with which it is stored again. */
  @listen_method(EventName.on_sys_login)
  on_sys_login(): void {
    const keptRequests = [...this.msgCache];
    for (const [callbackId, { request, sentOn }] of keptRequests) {
      // Already sent on this connection. Sending it again could claim or buy something twice.
      if (sentOn === this.connections) continue;
      this.msgCache.delete(callbackId);
      this.callBackHelper.clearCallback(callbackId);
      this.sendMsg(...request);
    }
  }

  /** Requests of one account must not be sent for the next one. */
  @listen_method(EventName.on_account_change)
  on_account_change(): void {
    for (const callbackId of this.msgCache.keys()) this.callBackHelper.clearCallback(callbackId);
    this.msgCache.clear();
  }
}

/** Decodes the body of a message. Returns null for a table message that the decoder doesn't know. */
function decodeMessage(head: MessageHead, id: number, decoder: MsgDecoder, body: Uint8Array): any {
  const message = decoder.DecodeMsg(id, body);
  if (message || head.TM === TABLE_TYPE) return message;

  log.error('dealMsg error not found funcid =', id);
  return readJson(body);
}

function logMessage(direction: string, funcId: number, message: any): void {
  if (!AppConfig.DEBUG || UNLOGGED.includes(funcId)) return;

  // The logger looks for secrets in plain objects only, so log a copy.
  const record = { ...message };
  if (funcId === Hall.logIn.id) {
    // The login response contains the player's identity number and real name.
    delete record.id;
    delete record.name;
  }
  log.debug(direction, funcId, record);
}
