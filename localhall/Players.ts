import { createHash, randomBytes, randomInt } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { clock } from '../src/engine/clock.ts';
import { log } from '../src/engine/log.ts';
import { accountLevel } from './tables/accountLevel.ts';

/** Ids below belong to computer players. */
export const FIRST_PLAYER = 500_001;
const SESSION_SECONDS = 7 * 24 * 3600;

/** Where a player belongs after the next login; all 0 is the hall. */
export interface Place {
  desk_id: number;
  play_type: number;
  room_id: number;
  game_id: number;
  match_entry_id: number;
}

export const HALL: Readonly<Place> = { desk_id: 0, play_type: 0, room_id: 0, game_id: 0, match_entry_id: 0 };

/** What the server keeps of a player. Everything here is plain data, so that it can lie in a file. */
export interface Player {
  user_id: number;
  account: string;
  reg_type: string;
  /** Digest of the password that the last login handed out. */
  password: string;
  /** Seconds, as all times here. */
  register_time: number;
  is_first_login: boolean;
  /** How far he came in the story for new players; without it he gets neither story nor gifts. */
  story?: number;
  ban?: { ban_info: string; ban_time: number };
  place: Place;
  /** The real-name record; the number's middle is never kept. */
  identity: { id: string; name: string };
  /** The record that players see of each other. */
  user: {
    name: string;
    head?: string;
    sex: number;
    gold_bean: number;
    holy_bean: number;
    /** Of the battle rooms. */
    quenti_score?: number;
    head_frame?: number;
    account_level?: number;
    account_exp?: number;
    [field: string]: unknown;
  };
  /** What the message families keep, see `own`. */
  more: Record<string, unknown>;
}

export const STORY_OVER = 12;

export interface Session {
  auth_token: string;
  qe_token: number;
  out_time: number;
}

export const seconds = () => Math.floor(clock.now() / 1000);

/** A family's own data of a player, made at first use. */
export function own<T>(player: Player, family: string, first: () => T): T {
  player.more[family] ??= first();
  return player.more[family] as T;
}

/** Who has chosen no portrait gets one of those that are served. */
export const faceOf = (uid: number): string => `ab_role_head://${(uid % 16) + 1}.png`;

/** The accounts, and who is signed in. Sessions end with the process. */
export class Players {
  /** Accounts made from now on get the guides and gifts of a first login. */
  firstLogin = false;
  /** Their account level. */
  firstLevel = 1;
  private readonly all = new Map<number, Player>();
  private readonly sessions = new Map<number, Session>();
  private saved = '';

  constructor(private readonly file?: string) {
    if (!file || !existsSync(file)) return;
    // No desk outlives the server.
    for (const player of readPlayers(file)) this.all.set(player.user_id, { ...player, place: { ...HALL } });
  }

  find(userId: number): Player | undefined {
    return this.all.get(Number(userId));
  }

  get ids(): number[] {
    return [...this.all.keys()];
  }

  findAccount(regType: string, account: string): Player | undefined {
    return [...this.all.values()].find((player) => player.reg_type === regType && player.account === account);
  }

  withPhone(phone: string): Player | undefined {
    return [...this.all.values()].find(({ user }) => user.telephone === phone);
  }

  inRoom(roomId: number): Player[] {
    return [...this.all.values()].filter((player) => player.place.room_id === roomId);
  }

  make(regType: string, account: string): Player {
    const id = Math.max(FIRST_PLAYER - 1, ...this.all.keys()) + 1;
    const player: Player = {
      user_id: id,
      account,
      reg_type: regType,
      password: '',
      register_time: seconds(),
      is_first_login: this.firstLogin,
      ...(this.firstLogin && { story: 0 }),
      place: { ...HALL },
      identity: { id: '1101**********0000', name: '张三' },
      user: {
        name: `玩家${id}`,
        head: faceOf(id),
        sex: 1,
        gold_bean: 100000,
        holy_bean: 1000,
        quenti_score: 100000,
        ...(this.firstLevel > 1 && reached(this.firstLevel)),
      },
      more: {},
    };
    this.all.set(id, player);
    return player;
  }

  /** Gives new tokens; the ones before are worth nothing any more. */
  open(player: Player): Session {
    const session = {
      auth_token: randomBytes(16).toString('hex'),
      qe_token: randomInt(1, 2 ** 31),
      out_time: seconds() + SESSION_SECONDS,
    };
    this.sessions.set(player.user_id, session);
    return session;
  }

  close(userId: number): void {
    this.sessions.delete(userId);
  }

  /** The player whose token this is: `auth_token` on HTTP, `qe_token` on the socket. */
  signedIn(userId: number, token: string | number): Player | undefined {
    const session = this.sessions.get(Number(userId));
    if (!session || session.out_time <= seconds()) return undefined;
    return token === session.auth_token || token === session.qe_token ? this.find(userId) : undefined;
  }

  newPassword(player: Player): string {
    const password = randomBytes(16).toString('hex');
    player.password = digest(password);
    return password;
  }

  isPassword(player: Player, password: unknown): boolean {
    return player.password === digest(String(password));
  }

  save(): void {
    const text = JSON.stringify([...this.all.values()], null, 1);
    if (!this.file || text === this.saved) return;
    mkdirSync(dirname(this.file), { recursive: true });
    // Through a second file, so that a crash never leaves half a list.
    writeFileSync(`${this.file}.new`, text);
    renameSync(`${this.file}.new`, this.file);
    this.saved = text;
  }
}

/** A file that can't be read is laid aside, so that nothing is written over it. */
function readPlayers(file: string): Player[] {
  try {
    const players: Player[] = JSON.parse(readFileSync(file, 'utf8'));
    if (players.every(({ user_id, user }) => Number.isInteger(user_id) && user)) return players;
    throw new TypeError('no list of players');
  } catch (error) {
    renameSync(file, `${file}.damaged`);
    log.error(`${file} can't be read and is now ${file}.damaged; the hall begins without players:`, error);
    return [];
  }
}

function reached(level: number) {
  const row = accountLevel.rows.find((row) => row.level === level) ?? accountLevel.rows.at(-1)!;
  return { account_level: row.level, account_exp: Number(row.exp) };
}

function digest(text: string): string {
  return createHash('sha256').update(text).digest('hex');
}
