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

/** Milliseconds. */
const AGAIN = 1000;
const BEAT = 5000;
/** After so many beats without a word the line is dead, though nobody has ended it; or it has never opened. */
const UNANSWERED = 3;

/** Who needs the line. */
export interface Owner {
  /** Signed in, for the first time or anew. */
  entered(): void;
  lost(): void;
  heard(name: string, message: any): void;
  /** The server doesn't let the player in, and he won't be tried again; `words` tell him so. */
  refused(words: string): void;
}

/** What the first step brings for the second one. */
interface Ticket {
  sub: string;
  uid: string;
  address: string;
  entries: number;
}

/** Where the first step leads, and what a client says there of itself. */
interface Platform {
  ip: string;
  port2: number;
  version: string;
  pass: string;
}
const SERVER = 'resk_saas';
const [CHANNEL, SDK] = ['h5tavoxl_tavo', 'tavo'];

/** The last of the test environments: there players have a mark before their number. */
const TESTING = 1;
const { base64_encode: encode, base64_decode: decode } = Base64Util;

/** The battle rooms' own line beside the one to the hall. It stands as long as somebody owns it. */
export class BattleLine {
  private owner: Owner | null = null;
  private readonly line = { newest: 0 };
  private ws: SocketAdapter | null = null;
  private step: 'off' | 'first' | 'second' | 'inside' = 'off';
  private ticket: Ticket | null = null;
  private sent = 0;
  private stopRetry: Stop = () => {};
  private stopBeat: Stop = () => {};
  /** Beats since the server has last said something. */
  private unanswered = 0;
  /** When those beats were sent that have no answer yet: a busy page hears it late. */
  private beats: number[] = [];
  /** Seconds by which the server's clock is ahead. */
  private ahead = 0;

  /** The server's clock, in seconds: it says until when a choice can be made. */
  get serverTime(): number {
    return clock.now() / 1000 + this.ahead;
  }

  secondsUntil(time: number): number {
    return Math.round(time - this.serverTime);
  }

  own(owner: Owner): void {
    this.owner = owner;
    if (this.step === 'inside') owner.entered();
    else void this.connect();
  }

  /** Another owner may have come before this one has gone. */
  disown(owner: Owner): void {
    if (this.owner !== owner) return;
    this.owner = null;
    this.logout();
  }

  /** The player signs in to the hall anew; who needs the line then owns it again. */
  logout(): void {
    if (this.step === 'inside') this.owner?.lost();
    this.stopRetry();
    this.stopBeat();
    this.ticket = null;
    this.step = 'off';
    this.line.newest++;
    this.ws?.Close();
    this.ws = null;
  }

  /** False when the line doesn't stand: nothing is kept for later. */
  send(name: string, body: object = {}): boolean {
    if (this.step !== 'inside') return false;
    this.ws?.Send(pack(name, body, ++this.sent));
    return true;
  }

  private async connect(): Promise<void> {
    if (!this.owner || this.step !== 'off') return;
    const { ticket } = this;
    if (ticket) {
      this.step = 'second';
      const { address, uid, sub } = ticket;
      this.open(address, `${encode(uid)}@${encode(SERVER)}#${encode(sub)}:${++ticket.entries}`);
      return;
    }
    this.step = 'first';
    const { newest } = this.line;
    const platform = await readPlatform().catch(() => null);
    // Signed out, and perhaps in again, in the meantime.
    if (newest !== this.line.newest) return;
    if (!platform) {
      this.closed();
      return;
    }
    const { ip, port2, pass, version } = platform;
    const { gold_bean: gold } = me();
    const user = `${AppConfig.ENV <= TESTING ? '?' : ''}${globalData.myUid}`;
    // Nobody can be somebody else by his number alone.
    const token = hub.msgHelper.getHeadToken();
    const greeting = { server: SERVER, pass, channel: CHANNEL, os: env.os, sdk: SDK, gold, version, user, token };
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
        if (typeof data === 'string') this.hearText(data);
        else this.hear(data);
      },
      error: () => ws.Close(),
    });
    // Servers name bare hosts; only one without certificates says how it is reached.
    ws.Open(`${address.includes('://') ? '' : 'wss://'}${address}/tt`);
    this.unanswered = 0;
    this.stopBeat();
    this.stopBeat = clock.every(BEAT, () => this.beat());
  }

  private beat(): void {
    if (this.unanswered++ >= UNANSWERED) this.ws?.Close();
    else if (this.send('C2s_Xintiao')) this.beats.push(clock.now());
  }

  /** Texts lead inside; from then on there are frames. */
  private hearText(text: string): void {
    if (text === '200 OK') this.enter();
    else if (this.step === 'first' && text.startsWith('200')) {
      const [sub, uid, host, port] = decode(text.slice(4)).split(' ') as [string, string, string, string];
      this.ticket = { sub, uid, address: `${host}:${port}`, entries: 0 };
      this.ws?.Close();
      this.step = 'off';
      void this.connect();
    } else {
      const words = this.finalWords(text);
      if (!words) return void this.ws?.Close();
      this.logout();
      this.owner?.refused(words);
    }
  }

  /** Empty where he may try again: a ticket may only be too old, and the hall's own line down for a moment. */
  private finalWords(refusal: string): string {
    const [word, until] = refusal.split('|');
    if (word === 'Fail') return Number(until) > clock.now() / 1000 ? '您的账号存在违规行为，暂时无法登陆游戏' : '';
    return this.step === 'first' && globalData.loginState ? '您的账号暂时无法进入' : '';
  }

  private enter(): void {
    this.step = 'inside';
    this.beats = [];
    this.beat();
    this.owner?.entered();
  }

  private hear(data: Uint8Array): void {
    const told = unpack(data);
    if (told?.name === 'C2s_Rsp_Xintiao') this.ahead = told.message.time - (this.beats.shift() ?? clock.now()) / 1000;
    if (told) this.owner?.heard(told.name, told.message);
  }

  private closed(): void {
    const wasInside = this.step === 'inside';
    this.stopBeat();
    this.step = 'off';
    this.ws = null;
    if (wasInside) this.owner?.lost();
    // It leads nowhere any more.
    else this.ticket = null;
    this.stopRetry();
    this.stopRetry = clock.after(AGAIN, () => void this.connect());
  }
}

async function readPlatform(): Promise<Platform> {
  return JSON.parse(await files.text('/resources/pelm/platCfg.txt'));
}

export const battleLine = new BattleLine();
