import { setImmediate } from 'node:timers/promises';
import type { SharedWin } from '../../src/hall/company/anchors/clubs/sharedWin.ts';
import type { ReplayOper } from '../../src/table/replay/replayFile.ts';
import { PLAIN_VALUES } from '../../src/table/rules/blocks.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import { Desk } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { botBalance, botIds } from '../handlers/coinDesks.ts';
import { chooseMove } from './ComputerPlayer.ts';
import { Hand } from './Hand.ts';
import { toReplaySteps } from './HandRecord.ts';
import { plainGame } from './MahjongGame.ts';
import { keepReplay } from './replayFiles.ts';
import { scoresOf } from './scores.ts';
import { seededRandom } from './seededRandom.ts';
import { shuffled } from './Wall.ts';
import { wonTiles } from './wonTiles.ts';

const WINNER_SEAT = 0;
/** The banker begins with a discard, so the planned winner in the next seat is the first to draw. */
const BANKER = 3;
const MIN_TIMES = 4;
/** A game in which a turned-up tile determines the wild one. */
const WILD_GAME_ID = 4132;

interface Plan {
  room: number;
  /**
   * The user id of the winner, and the tiles that the winner gets: first those that are dealt, then those that are
   * drawn.
   */
  winner: number;
  tiles: number[];
  /** The end of the hand, as shown to players, in seconds since 1970. */
  endTime: number;
}

/** Lets bots play hands until the planned winner has a valuable one, and keeps it for a replay. */
export async function playGreatHand(hall: HallServer, { room, winner, tiles, endTime }: Plan): Promise<SharedWin> {
  const { gameid: gameId, golddeposit } = coinRoomRow(room);
  const players = [winner, ...botIds(3)];
  const desk = new Desk(hall, {
    gameId,
    room,
    rule: [],
    players,
    place: {},
    balance: (seat) => botBalance(players[seat]!),
    settle: (scores) => scores,
  });
  desk.hand = 1;

  const turnsUpWild = gameId === WILD_GAME_ID;
  const { hand, operList } = await playUntilGreat(tiles, turnsUpWild);

  const outcome = hand.outcome!;
  const patternNames = outcome.kinds.map(({ name }) => name);
  keepReplay(desk, hand, {
    operList,
    scores: scoresOf(outcome, players.length, golddeposit),
    wins: new Map([[WINNER_SEAT, { names: patternNames, times: outcome.times }]]),
    kind: turnsUpWild ? 'wild' : 'common',
  });

  return {
    gameid: gameId,
    huname: patternNames[0]!,
    extra_data: `${patternNames.join(' ')} `,
    ...wonTiles(hand.board, WINNER_SEAT),
    type: 1,
    roomid: room,
    deskid: desk.id,
    endTime,
  };
}

/** Plays one hand after another. Returns the first one that the planned winner wins with a valuable hand. */
async function playUntilGreat(winnerDraws: readonly number[], turnsUpWild: boolean) {
  for (let seed = 1; ; seed++) {
    const played = await playHand(seed, winnerDraws, turnsUpWild);
    const { winner, times } = played.hand.outcome!;
    if (winner === WINNER_SEAT && times >= MIN_TIMES) return played;
  }
}

/** Lets bots play a hand, and records it. The same seed always leads to the same hand. */
async function playHand(seed: number, winnerDraws: readonly number[], turnsUpWild: boolean) {
  const operList: ReplayOper[] = [];
  const wall = { tiles: shuffled(PLAIN_VALUES, seededRandom(seed)), draws: { [WINNER_SEAT]: [...winnerDraws] } };
  const record = (id: number, message: object) => operList.push(...toReplaySteps(id, message));
  const hand = new Hand(BANKER, wall, { ...plainGame, turnsUpWild }, record);

  hand.deal();
  if (turnsUpWild) hand.turnUpWildTile();
  await playToEnd(hand);

  return { hand, operList };
}

async function playToEnd(hand: Hand): Promise<void> {
  hand.begin();

  while (!hand.outcome) {
    // Lets the server answer other requests between two turns.
    await setImmediate();
    const [seat] = hand.openChoices.keys();
    const { code, tiles } = chooseMove(hand, seat!);
    hand.answer(seat!, code, tiles);
  }
}
