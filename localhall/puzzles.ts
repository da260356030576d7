import { createHash, randomBytes } from 'node:crypto';
import { readJsonText } from '../src/services/shared/jsonText.ts';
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

const storedDataOf = (player: Player) => playerData<StoredData>(player, 'puzzles', () => ({ token: '', stages: {} }));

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
