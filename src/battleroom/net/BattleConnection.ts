import { AppConfig } from '../../core/config/AppConfig.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Base64Util } from '../../core/text/Base64Util.ts';
import { files } from '../../engine/assets/files.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { newSocket } from '../../net/connection/newSocket.ts';
import type { SocketAdapter } from '../../net/connection/SocketAdapter.ts';
import { me } from '../../services/player/me.ts';
import { pack, unpack } from './frames.ts';
import { type BattleDraft, type BattleMessageName, battleServer } from './schema.ts';

/** In milliseconds: the time until the next attempt to connect, and between two heartbeats. */
const RETRY_DELAY = 1000;
const HEARTBEAT_INTERVAL = 5000;
/**
 * The number of heartbeats without any message after which the connection is closed, because it is dead or was never
 * established.
 */
const MAX_MISSED_REPLIES = 3;

/** A part of the client that needs the connection. */
export interface ConnectionOwner {
  /** Called after signing in, for the first time or again. */
  onSignedIn(): void;
  onDisconnected(): void;
  onMessage(name: BattleMessageName, message: any): void;
  /**
   * Called if the server doesn't admit the player, and the client won't try again. `explanation` is the text for the
   * player.
   */
  onRejected(explanation: string): void;
}

/** The result of the first sign-in step, which the second one needs. */
interface Ticket {
  sub: string;
  uid: string;
  address: string;
  entries: number;
}

/** The address for the first step, and what the client sends there about itself. */
interface Platform {
  ip: string;
  port2: number;
  version: string;
  pass: string;
}
const SERVER_NAME = 'resk_saas';
const [CHANNEL, SDK] = ['h5tavoxl_tavo', 'tavo'];

/** The last of the test environments. In these, players' ids start with a question mark. */
const LAST_TEST_ENV = 1;
const { base64_encode: encode, base64_decode: decode } = Base64Util;

/** The battle rooms' own connection, in addition to the hall's. It is kept as long as it has an owner. */
export class BattleConnection {
  private owner: ConnectionOwner | null = null;
  private readonly line = { newest: 0 };
  private ws: SocketAdapter | null = null;
  private step: 'off' | 'first' | 'second' | 'inside' = 'off';
  private ticket: Ticket | null = null;
  private sentCount = 0;
  private stopRetry: Stop = () => {};
  private stopHeartbeat: Stop = () => {};
  /** The number of heartbeats since the server's last message. */
  private unanswered = 0;
  /**
   * When the heartbeats that have no reply yet were sent. They are needed to compare the clocks, because a busy page
   * receives the replies late.
   */
  private heartbeatTimes: number[] = [];
  /** By how many seconds the server's clock is ahead. */
  private clockOffset = 0;

  /** The server's clock, in seconds. The server uses this time for the deadlines of choices. */
  get serverTime(): number {
    return clock.now() / 1000 + this.clockOffset;
  }

  secondsUntil(time: number): number {
    return Math.round(time - this.serverTime);
  }

  attach(owner: ConnectionOwner): void {
    this.owner = owner;
    if (this.step === 'inside') owner.onSignedIn();
    else void this.connect();
  }

  /** Another owner may already have taken over. */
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
    if (this.step === 'inside') this.owner?.onDisconnected();
    this.stopRetry();
    this.stopHeartbeat();
    this.ticket = null;
    this.step = 'off';
    this.line.newest++;
    this.ws?.Close();
    this.ws = null;
  }

  /** Returns false if there is no connection. The message isn't kept for later. */
  send<Name extends BattleMessageName>(name: Name, body: BattleDraft<Name> = {}): boolean {
    if (this.step !== 'inside') return false;
    this.ws?.Send(pack(name, body, ++this.sentCount));
    return true;
  }

  private async connect(): Promise<void> {
    if (!this.owner || this.step !== 'off') return;
    const { ticket } = this;
    if (ticket) {
      this.step = 'second';
      const { address, uid, sub } = ticket;
      this.open(address, `${encode(uid)}@${encode(SERVER_NAME)}#${encode(sub)}:${++ticket.entries}`);
      return;
    }
    this.step = 'first';
    const { newest } = this.line;
    const platform = await readPlatform().catch(() => null);
    // The player may have signed out in the meantime, and perhaps in again.
    if (newest !== this.line.newest) return;
    if (!platform) {
      this.closed();
      return;
    }
    const { ip, port2, pass, version } = platform;
    const { gold_bean: gold } = me();
    const user = `${AppConfig.ENV <= LAST_TEST_ENV ? '?' : ''}${globalData.myUid}`;
    // Without the token, anybody could pose as another player just by sending their id.
    const token = hub.msgHelper.getHeadToken();
    const greeting = { server: SERVER_NAME, pass, channel: CHANNEL, os: env.os, sdk: SDK, gold, version, user, token };
    this.open(`${ip}:${port2}`, encode(JSON.stringify(greeting)));
  }

  private open(address: string, greeting: string): void {
    const ws = newSocket(this.line);
    this.ws = ws;
    ws.Init({
      opened: () => ws.Send(greeting),
      closed: () => this.closed(),
      message: (data) => {
        this.unanswered = 0;
        if (typeof data === 'string') this.handleText(data);
        else this.handleMessage(data);
      },
      error: () => ws.Close(),
    });
    // Servers return bare host names. Only one without a certificate includes the protocol.
    ws.Open(`${address.includes('://') ? '' : 'wss://'}${address}/tt`);
    this.unanswered = 0;
    this.stopHeartbeat();
    this.stopHeartbeat = clock.every(HEARTBEAT_INTERVAL, () => this.sendHeartbeat());
  }

  private sendHeartbeat(): void {
    if (this.unanswered++ >= MAX_MISSED_REPLIES) this.ws?.Close();
    else if (this.send(battleServer.C2s_Xintiao)) this.heartbeatTimes.push(clock.now());
  }

  /** Texts are only used for signing in. After that, all messages are binary. */
  private handleText(text: string): void {
    if (text === '200 OK') this.enter();
    else if (this.step === 'first' && text.startsWith('200')) {
      const [sub, uid, host, port] = decode(text.slice(4)).split(' ') as [string, string, string, string];
      this.ticket = { sub, uid, address: `${host}:${port}`, entries: 0 };
      this.ws?.Close();
      this.step = 'off';
      void this.connect();
    } else {
      const explanation = this.refusalText(text);
      if (!explanation) return void this.ws?.Close();
      this.logout();
      this.owner?.onRejected(explanation);
    }
  }

  /**
   * The text for a final refusal. Empty if the client can try again, because the ticket may just be too old, or the
   * hall's connection briefly interrupted.
   */
  private refusalText(refusal: string): string {
    const [reason, until] = refusal.split('|');
    if (reason === 'Fail') return Number(until) > clock.now() / 1000 ? '您的账号存在违规行为，暂时无法登陆游戏' : '';
    return this.step === 'first' && globalData.loginState ? '您的账号暂时无法进入' : '';
  }

  private enter(): void {
    this.step = 'inside';
    this.heartbeatTimes = [];
    this.sendHeartbeat();
    this.owner?.onSignedIn();
  }

  private handleMessage(data: Uint8Array): void {
    const received = unpack(data);
    if (received?.name === battleServer.C2s_Rsp_Xintiao)
      this.clockOffset = received.message.time - (this.heartbeatTimes.shift() ?? clock.now()) / 1000;
    if (received) this.owner?.onMessage(received.name, received.message);
  }

  private closed(): void {
    const wasLoggedIn = this.step === 'inside';
    this.stopHeartbeat();
    this.step = 'off';
    this.ws = null;
    if (wasLoggedIn) this.owner?.onDisconnected();
    // The ticket may no longer be valid, so the next attempt requests a new one.
    else this.ticket = null;
    this.stopRetry();
    this.stopRetry = clock.after(RETRY_DELAY, () => void this.connect());
  }
}

async function readPlatform(): Promise<Platform> {
  return JSON.parse(await files.text('/resources/pelm/platCfg.txt'));
}

export const battleConnection = new BattleConnection();
