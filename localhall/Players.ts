import { createHash, randomBytes, randomInt } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import type { User } from '../src/core/wire/hall/users.ts';
import { clock } from '../src/engine/clock.ts';
import { log } from '../src/engine/log.ts';
import { ChannelType } from '../src/net/login/channels.ts';
import { accountLevel } from './tables/accountLevel.ts';

/**
 * The lowest user id of a player. Lower ids belong to bots and to assistants, which are characters that play for a
 * player.
 */
export const FIRST_PLAYER = 500_001;
const SESSION_SECONDS = 7 * 24 * 3600;
/** The `reg_type` of accounts that were created with a phone number. */
export const PHONE = 'phone';

/** Where a player is taken at their next login. If all fields are 0, this is the hall. */
export interface Place {
  desk_id: number;
  play_type: number;
  room_id: number;
  game_id: number;
  match_entry_id: number;
}

export const HALL: Readonly<Place> = { desk_id: 0, play_type: 0, room_id: 0, game_id: 0, match_entry_id: 0 };

/** What the server stores about a player. All of it is plain data, so that it can be saved in a file. */
export interface Player {
  user_id: number;
  account: string;
  reg_type: string;
  /** Digest of the password that was issued last. */
  password: string;
  /** In seconds, like all times here. */
  register_time: number;
  is_first_login: boolean;
  /** The player's progress in the story for new players. If absent, they get neither story nor gifts. */
  story?: number;
  ban?: { ban_info: string; ban_time: number };
  place: Place;
  /** The player's real name and ID number. The middle digits of the number are never stored. */
  identity: { id: string; name: string };
  /** The player's profile, balances and account level. */
  user: Partial<User> & Pick<User, 'name' | 'sex' | 'gold_bean' | 'holy_bean'>;
  /** Data stored by the individual features, see `playerData`. */
  more: Record<string, unknown>;
}

/** Whether the player is on the mini-game platform. */
export const isOnPlatform = ({ reg_type }: Player): boolean => reg_type === ChannelType.WECHAT;

/** The last step of the story for new players. */
export const STORY_OVER = 12;

interface Session {
  auth_token: string;
  qe_token: number;
  out_time: number;
}

/** The current time, in seconds. */
export const seconds = () => Math.floor(clock.now() / 1000);

/** Returns a feature's stored data for a player. `create` supplies the data at first use. */
export function playerData<T>(player: Player, feature: string, create: () => T): T {
  player.more[feature] ??= create();
  return player.more[feature] as T;
}

/** The portrait of players who haven't chosen one: one of those that everybody can choose. */
export const defaultPortrait = (uid: number): string => `ab_role_head://${(uid % 16) + 1}.png`;

/** All accounts and their sessions. Sessions end with the server process. */
export class Players {
  /** Whether new accounts get the guides and gifts of a first login. */
  firstLogin = false;
  /** The account level of new accounts. */
  firstLevel = 1;
  private readonly all = new Map<number, Player>();
  private readonly sessions = new Map<number, Session>();
  private savedText = '';

  constructor(private readonly file?: string) {
    if (!file || !existsSync(file)) return;
    // Desks don't survive a restart of the server, so all players return to the hall.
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

  /** Finds the player who signs in with this phone number, because they created their account with it or have bound it. */
  findByPhone(phone: string): Player | undefined {
    return this.findAccount(PHONE, phone) ?? [...this.all.values()].find(({ user }) => user.telephone === phone);
  }

  playersInRoom(roomId: number): Player[] {
    return [...this.all.values()].filter((player) => player.place.room_id === roomId);
  }

  createPlayer(regType: string, account: string): Player {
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
        head: defaultPortrait(id),
        sex: 1,
        gold_bean: 100000,
        holy_bean: 1000,
        quenti_score: 100000,
        ...(this.firstLevel > 1 && levelFields(this.firstLevel)),
      },
      more: {},
    };

    this.all.set(id, player);
    return player;
  }

  /** Starts a session with new tokens; earlier tokens become invalid. */
  openSession(player: Player): Session {
    const session = {
      auth_token: randomBytes(16).toString('hex'),
      qe_token: randomInt(1, 2 ** 31),
      out_time: seconds() + SESSION_SECONDS,
    };

    this.sessions.set(player.user_id, session);
    return session;
  }

  closeSession(userId: number): void {
    this.sessions.delete(userId);
  }

  /**
   * Returns the player to whom this token belongs; undefined if it is wrong or has expired. HTTP requests carry
   * `auth_token`, websocket logins `qe_token`. Each use extends the session, so that it doesn't expire during a game.
   */
  findByToken(userId: number, token: string | number): Player | undefined {
    const session = this.sessions.get(Number(userId));
    if (!session || session.out_time <= seconds()) return undefined;
    if (token !== session.auth_token && token !== session.qe_token) return undefined;

    session.out_time = seconds() + SESSION_SECONDS;
    return this.find(userId);
  }

  /** Issues a new password, which replaces the player's last one. Only its digest is stored. */
  issuePassword(player: Player): string {
    const password = randomBytes(16).toString('hex');
    player.password = digest(password);
    return password;
  }

  matchesPassword(player: Player, password: unknown): boolean {
    return player.password === digest(String(password));
  }

  /**
   * Writes the players to their file, if there is one and anything has changed. If that fails, for example because the
   * disk is full, the hall goes on and tries again at the next call.
   */
  save(): void {
    const text = JSON.stringify([...this.all.values()], null, 1);
    if (!this.file || text === this.savedText) return;

    try {
      mkdirSync(dirname(this.file), { recursive: true });
      // Writes to a second file and then renames it, so that a crash never leaves a half-written list.
      writeFileSync(`${this.file}.new`, text);
      renameSync(`${this.file}.new`, this.file);
      this.savedText = text;
    } catch (error) {
      log.error(`the players can't be saved in ${this.file}:`, error);
    }
  }
}

/** Reads the saved players. A file that can't be read is renamed so that it isn't overwritten. */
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

function levelFields(level: number) {
  const row = accountLevel.rows.find((row) => row.level === level) ?? accountLevel.rows.at(-1)!;
  return { account_level: row.level, account_exp: Number(row.exp) };
}

function digest(text: string): string {
  return createHash('sha256').update(text).digest('hex');
}
