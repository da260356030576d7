import { AppConfig } from '../../core/config/AppConfig.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Base64Util } from '../../core/text/Base64Util.ts';
import { files } from '../../engine/assets/files.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { newSocket } from '../../net/connection/newSocket.ts';
import type { SocketAdapter } from '../../net/connection/SocketAdapter.ts';
import { me } from '../../services/player/me.ts';
import { pack, typeNameOf, unpack } from './frames.ts';
import { ProtobufSchema } from './ProtobufSchema.ts';
import { type BattleContent, type BattleDraft, type BattleMessageName, battleServer, idOf } from './schema.ts';

/** How long to wait before trying to connect again, in milliseconds. */
const RETRY_DELAY = 1000;
/** The time between two heartbeats, in milliseconds. */
const HEARTBEAT_INTERVAL = 5000;
/**
 * Maximum number of heartbeats without any message from the server. After that, the connection counts as dead and is
 * closed.
 */
const MAX_MISSED_REPLIES = 3;

/** A part of the client that uses the connection to the battle rooms. */
export interface ConnectionOwner {
  /** Called when the player is signed in, and again after each reconnect. */
  onSignedIn(): void;
  onDisconnected(): void;
  onMessage<Name extends BattleMessageName>(name: Name, message: BattleContent<Name>): void;
  /**
   * Called if the server doesn't admit the player, and the client won't try again. `explanation` is the text for the
   * player.
   */
  onRejected(explanation: string): void;
}

/** The ticket that the server issues on the first connection. The player signs in with it on the second one. */
interface Ticket {
  sub: string;
  uid: string;
  /** The address for the second connection. */
  address: string;
  /** How many connections have been opened with this ticket. */
  entries: number;
}

/** A message whose reply the client waits for. */
interface OpenRequest {
  replyName: BattleMessageName;
  send(): void;
  end(isConnectionLost: boolean): void;
}

/** A player signs in with two connections, one after the other. The first requests a ticket, the second uses it. */
type Step = 'disconnected' | 'requestingTicket' | 'usingTicket' | 'signedIn';

/** The server that issues the tickets, and the client's version and password, which are sent to it. */
interface Platform {
  ip: string;
  port2: number;
  version: string;
  pass: string;
}
const SERVER_NAME = 'resk_saas';
const [CHANNEL, SDK] = ['h5tavoxl_tavo', 'tavo'];

/**
 * The highest number of a test environment. In test environments, player ids are sent with a question mark in front.
 */
const LAST_TEST_ENV = 1;
/** Matches the server's texts that refuse a ticket or a player. */
const REFUSAL = /^(?:403|404|Fail)/;
const { base64_encode: encode, base64_decode: decode } = Base64Util;

/**
 * The connection to the battle rooms' server, which is separate from the hall's. It is closed when its owner detaches.
 */
export class BattleConnection {
  private owner: ConnectionOwner | null = null;
  /** `newest` is raised with each new socket and each logout, which makes older sockets and requests obsolete. */
  private readonly socketCounter = { newest: 0 };
  private ws: SocketAdapter | null = null;
  private step: Step = 'disconnected';
  private ticket: Ticket | null = null;
  /** How the server encodes its messages; null until it was loaded. */
  private schema: ProtobufSchema | null = null;
  private sentCount = 0;
  private openRequests: OpenRequest[] = [];
  private stopRetry: Stop = () => {};
  private stopHeartbeat: Stop = () => {};
  /** The number of heartbeats since the server's last message. */
  private unanswered = 0;
  /**
   * When each heartbeat without a reply was sent, in milliseconds. The server's clock is compared with this time and
   * not with the reply's arrival, because a busy page handles replies late.
   */
  private heartbeatTimes: number[] = [];
  /** By how many seconds the server's clock is ahead of this device's. */
  private clockOffset = 0;

  /** The time on the battle rooms' server, in seconds. The deadlines for players' choices refer to it. */
  get serverTime(): number {
    return clock.now() / 1000 + this.clockOffset;
  }

  secondsUntil(time: number): number {
    return Math.round(time - this.serverTime);
  }

  attach(owner: ConnectionOwner): void {
    this.owner = owner;
    if (this.step === 'signedIn') owner.onSignedIn();
    else void this.connect();
  }

  /** Closes the connection, unless it already belongs to another owner. */
  detach(owner: ConnectionOwner): void {
    if (this.owner !== owner) return;
    this.owner = null;
    this.logout();
  }

  /**
   * Closes the connection. Also called when the player signs in to the hall again; parts that still need the connection
   * then have to call `attach` again.
   */
  logout(): void {
    if (this.step === 'signedIn') this.owner?.onDisconnected();
    this.stopRetry();
    this.stopHeartbeat();
    this.ticket = null;
    this.step = 'disconnected';
    this.socketCounter.newest++;
    this.ws?.Close();
    this.ws = null;
    this.endRequests(this.openRequests);
  }

  /** Returns false if there is no connection. The message isn't kept for later. */
  send<Name extends BattleMessageName>(name: Name, body: BattleDraft<Name> = {}): boolean {
    if (this.step !== 'signedIn') return false;
    if (!this.schema!.has(typeNameOf(name))) {
      log.error(`proto 数据接口没有 cmd=${idOf(name)}`);
      return false;
    }

    this.ws?.Send(pack(this.schema!, name, body, ++this.sentCount));
    return true;
  }

  /**
   * Sends a message and waits for its reply. If the player is still signing in, the message is sent afterwards. Resolves
   * to false if there is no connection, or if it drops before the reply has arrived.
   */
  request<Name extends BattleMessageName>(
    name: Name,
    body: BattleDraft<Name>,
    replyName: BattleMessageName,
  ): Promise<boolean> {
    if (this.step === 'disconnected') return Promise.resolve(false);

    return new Promise((resolve) => {
      const send = () => void this.send(name, body);
      this.openRequests.push({ replyName, send, end: (isConnectionLost) => resolve(!isConnectionLost) });
      if (this.step === 'signedIn') send();
    });
  }

  private endRequests(requests: readonly OpenRequest[], isConnectionLost = false): void {
    this.openRequests = this.openRequests.filter((request) => !requests.includes(request));
    for (const { end } of requests) end(isConnectionLost);
  }

  private async connect(): Promise<void> {
    if (!this.owner || this.step !== 'disconnected') return;
    if (this.ticket) this.useTicket(this.ticket);
    else await this.requestTicket();
  }

  private useTicket(ticket: Ticket): void {
    this.step = 'usingTicket';
    ticket.entries++;
    const { address, uid, sub, entries } = ticket;
    this.open(address, `${encode(uid)}@${encode(SERVER_NAME)}#${encode(sub)}:${entries}`);
  }

  private async requestTicket(): Promise<void> {
    this.step = 'requestingTicket';

    const { newest: newestBefore } = this.socketCounter;
    const loaded = await Promise.all([readPlatform(), this.schema ?? readSchema()]).catch((error) => {
      log.error('the files of the battle rooms could not be loaded', error);
      return null;
    });
    // The player may have signed out while the files were loading, and perhaps in again.
    const hasSignedOut = this.socketCounter.newest !== newestBefore;
    if (hasSignedOut) return;

    if (!loaded) {
      this.onClosed();
      return;
    }

    const [platform, schema] = loaded;
    this.schema = schema;
    const ticketRequest = JSON.stringify(ticketRequestFor(platform));
    this.open(`${platform.ip}:${platform.port2}`, encode(ticketRequest));
  }

  private open(address: string, greeting: string): void {
    const ws = newSocket(this.socketCounter);
    this.ws = ws;
    ws.Init({
      opened: () => ws.Send(greeting),
      closed: () => this.onClosed(),
      message: (data) => {
        this.unanswered = 0;
        if (typeof data === 'string') this.handleText(data);
        else this.handleMessage(data);
      },
      error: () => ws.Close(),
    });

    // Only the address of a server without a certificate includes the protocol.
    const url = address.includes('://') ? address : `wss://${address}`;
    ws.Open(`${url}/tt`);
    this.unanswered = 0;
    this.stopHeartbeat();
    this.stopHeartbeat = clock.every(HEARTBEAT_INTERVAL, () => this.sendHeartbeat());
  }

  private sendHeartbeat(): void {
    if (this.unanswered++ >= MAX_MISSED_REPLIES) this.ws?.Close();
    else if (this.send(battleServer.C2s_Xintiao)) this.heartbeatTimes.push(clock.now());
  }

  /**
   * Handles the result of a sign-in step. After signing in, all messages are binary. Once the client has a ticket, it
   * ignores all other texts except refusals.
   */
  private handleText(text: string): void {
    const isTicketRequested = this.step === 'requestingTicket';
    if (text === '200 OK') this.enter();
    else if (isTicketRequested && text.startsWith('200')) this.receiveTicket(text.slice('200 '.length));
    else if (isTicketRequested || REFUSAL.test(text)) this.handleRefusal(text);
  }

  private receiveTicket(encodedTicket: string): void {
    const [sub, uid, host, port] = decode(encodedTicket).split(' ') as [string, string, string, string];
    this.ticket = { sub, uid, address: `${host}:${port}`, entries: 0 };
    this.ws?.Close();
    this.step = 'disconnected';
    void this.connect();
  }

  private handleRefusal(refusal: string): void {
    const explanation = this.refusalText(refusal);
    if (!explanation) {
      this.ws?.Close();
      return;
    }

    this.logout();
    this.owner?.onRejected(explanation);
  }

  /**
   * Returns the text for the player if the server's refusal is final. Returns an empty string if the client can try
   * again: the ticket may just be too old, or the hall's connection briefly interrupted.
   */
  private refusalText(refusal: string): string {
    const [reason, bannedUntil] = refusal.split('|');
    if (reason === 'Fail') {
      const isBanned = Number(bannedUntil) > clock.now() / 1000;
      return isBanned ? '您的账号存在违规行为，暂时无法登陆游戏' : '';
    }

    const isTicketRefused = this.step !== 'requestingTicket';
    const isSignedOut = !globalData.loginState;
    const canTryAgain = isTicketRefused || isSignedOut;
    return canTryAgain ? '' : '您的账号暂时无法进入';
  }

  private enter(): void {
    this.step = 'signedIn';
    this.heartbeatTimes = [];
    this.sendHeartbeat();
    this.owner?.onSignedIn();
    for (const { send } of this.openRequests) send();
  }

  private handleMessage(data: Uint8Array): void {
    const received = unpack(this.schema!, data);
    if (!received) return;

    if (received.name === battleServer.C2s_Rsp_Xintiao) {
      const heartbeatTime = this.heartbeatTimes.shift() ?? clock.now();
      this.clockOffset = received.message.time - heartbeatTime / 1000;
    }

    this.owner?.onMessage(received.name, received.message);
    this.endRequests(this.openRequests.filter(({ replyName }) => replyName === received.name));
  }

  private onClosed(): void {
    const wasSignedIn = this.step === 'signedIn';
    this.stopHeartbeat();
    this.step = 'disconnected';
    this.ws = null;
    this.endRequests(this.openRequests, true);

    if (wasSignedIn) this.owner?.onDisconnected();
    // The ticket may no longer be valid, so the next attempt requests a new one.
    else this.ticket = null;

    this.stopRetry();
    this.stopRetry = clock.after(RETRY_DELAY, () => void this.connect());
  }
}

/** Describes the player and the client to the server that issues the tickets. */
function ticketRequestFor({ pass, version }: Platform) {
  const { gold_bean: gold } = me();
  const isTestEnvironment = AppConfig.ENV <= LAST_TEST_ENV;
  const user = isTestEnvironment ? `?${globalData.myUid}` : `${globalData.myUid}`;
  // Without the token, anybody could pose as another player just by sending their id.
  const token = hub.msgHelper.getHeadToken();
  return { server: SERVER_NAME, pass, channel: CHANNEL, os: env.os, sdk: SDK, gold, version, user, token };
}

async function readPlatform(): Promise<Platform> {
  return JSON.parse(await files.text('/resources/pelm/platCfg.txt', 'no-cache'));
}

async function readSchema(): Promise<ProtobufSchema> {
  return new ProtobufSchema(await files.text('/resources/pelm/lumoproto.txt', 'no-cache'));
}

export const battleConnection = new BattleConnection();
