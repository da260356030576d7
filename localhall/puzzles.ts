import { createHash, randomBytes } from 'node:crypto';
import { NO_MARKER } from '../src/hall/school/endgames/levels/endgameData.ts';
import { readJsonText } from '../src/services/shared/jsonText.ts';
import { tileValues } from '../src/table/board/notation.ts';
import type { HallServer } from './HallServer.ts';
import { type Player, playerData, seconds } from './Players.ts';

/** Data that the puzzle service stores for a player: the token of their last login, and their levels by index. */
interface StoredData {
  token: string;
  stages: Record<string, string>;
}

interface Reply {
  status: number;
  data?: unknown;
}

type Fields = Record<string, string>;

const MAX_STAGE_LENGTH = 1000;
/** Levels are numbered from 1 to 999. */
const LEVEL_INDEX = /^[1-9]\d{0,2}$/;
const REFUSED: Reply = { status: 1 };

/** Creates a level with this hand. `markers` belong to its first tiles. */
function levelText(hand: string, markers: readonly number[] = []): string {
  const tiles = tileValues(hand);
  return JSON.stringify({ m: tiles, r: [], f: tiles.map((_, index) => markers[index] ?? NO_MARKER) });
}

/** The levels that every player has at first. They can change and delete them. */
const EXAMPLE_LEVELS = {
  // Ready hands that wait for many tiles: the first one for all nine of its suit, the second one for 258条.
  1: levelText('1112345678999万'),
  2: levelText('2345678条 678万 345筒'),
  // Discarding the first marked tile makes the hand wait for 369筒, the second one only for 3筒.
  3: levelText('28筒 33条 234678万 4567筒', [2, 5]),
};

const storedDataOf = (player: Player) =>
  playerData<StoredData>(player, 'puzzles', () => ({ token: '', stages: { ...EXAMPLE_LEVELS } }));

/** Logs a player in to the puzzle service, which is a separate server in production. */
export function logInToPuzzles(hall: HallServer, body: string): Reply {
  const fields: Fields = readJsonText(body) ?? {};
  const player = playerOf(hall, /^tavo_(\d+)$/.exec(fields.uid ?? '')?.[1]);
  if (!player) return REFUSED;

  const stored = storedDataOf(player);
  // A client that has just started has no token yet, so it signs with an empty one.
  if (!isSigned(fields, stored.token) && !isSigned(fields, '')) return REFUSED;

  stored.token = randomBytes(16).toString('hex');
  const data = {
    token: stored.token,
    uid: player.user_id,
    config: {},
    keyinit: 5,
    keynum: 3,
    promptcard: 0,
    time_gab: 600,
    time_rec: seconds(),
    time_now: seconds(),
    reconnect: 0,
  };

  return { status: 0, data };
}

/** Lists, returns, saves or deletes a player's levels. */
export function handlePuzzleLevels(hall: HallServer, fields: Fields): Reply {
  const { uid, way, idx = '', stage = '' } = fields;
  const player = playerOf(hall, uid);
  if (!player || !isSigned(fields, storedDataOf(player).token)) return REFUSED;

  const { stages } = storedDataOf(player);
  if (way === 'list') return { status: 0, data: Object.keys(stages) };
  if (!LEVEL_INDEX.test(idx)) return REFUSED;

  switch (way) {
    case 'get':
      return stages[idx] === undefined ? REFUSED : { status: 0, data: stages[idx] };
    case 'del':
      delete stages[idx];
      return { status: 0 };
    case 'set':
      if (stage.length > MAX_STAGE_LENGTH) return REFUSED;
      stages[idx] = stage;
      return { status: 0 };
    default:
      return REFUSED;
  }
}

/** Finds the player by id; only players who are signed in to the hall are served. */
function playerOf(hall: HallServer, uid: string | undefined): Player | undefined {
  return hall.isOnline(Number(uid)) ? hall.players.find(Number(uid)) : undefined;
}

/** Whether the signature is the digest of all other fields, sorted by name, and the token. */
function isSigned({ sign, ...fields }: Fields, token: string): boolean {
  const sorted = Object.entries(fields).sort(([a], [b]) => (a.toLowerCase() < b.toLowerCase() ? -1 : 1));
  const text = sorted.map(([, value]) => value).join('') + token;
  return sign === createHash('md5').update(text).digest('hex');
}
