/*
 * Maps each game id to a function that creates the desk for it. The games in `GAMES` run on
 * `MahjongDesk` and differ in their data: rules, messages, and what is sent on a win or when a
 * table is restored. The games based on `BLOOD` have desk classes of their own, so they stay out
 * of that table and are added to `games` separately.
 */
import { STORY_ROOM } from '../../src/services/rooms/storyRoom.ts';
import { messages as flowMessages } from '../../src/table/flow/messages.ts';
import { common } from '../../src/table/protocol/common.ts';
import { SUITED_VALUES } from '../../src/table/rules/blocks.ts';
import { messages as datong } from '../../src/variants/datonggsj/messages.ts';
import { messages as hangzhou } from '../../src/variants/hangzmj/messages.ts';
import { messages as blood } from '../../src/variants/xuezdd/messages.ts';
import type { Desk, Games } from '../Desk.ts';
import { BindingHand } from './BindingHand.ts';
import { BloodDesk } from './BloodDesk.ts';
import { BloodHand } from './BloodHand.ts';
import { FlowDesk } from './FlowDesk.ts';
import { FlowHand } from './FlowHand.ts';
import type { Hand } from './Hand.ts';
import { MahjongDesk } from './MahjongDesk.ts';
import { type MahjongGame, type OutgoingMessage, outgoing, plainGame } from './MahjongGame.ts';
import { resultRecordMessage, resultTextsMessage, winsMessage } from './resultMessages.ts';
import { StoryDesk } from './StoryDesk.ts';
import { shuffled } from './Wall.ts';

const wildOf = ({ board }: Hand): number => board.wild[0] ?? 0;

/**
 * Overrides have to follow `...plainGame`, because the later value wins: 4135 turns off
 * `winOnDiscard` this way.
 */
const GAMES: Record<number, MahjongGame> = {
  1066: { rules: plainGame, messages: common },

  4132: {
    rules: { ...plainGame, turnsUpWild: true, countsDragon: true },
    messages: datong,
    replayKind: 'wild',
    patternNames: { 七对: '七小对', 豪华七对: '七小对' },
    restoreMessages: (hand): OutgoingMessage[] => [outgoing(datong.Reconect_SELF, { laiz: wildOf(hand), paiflg: 1 })],
    winMessages: (hand, wins): OutgoingMessage[] => [winsMessage(hand, wins), resultTextsMessage(hand, wins)],
  },

  4135: {
    rules: { ...plainGame, winOnDiscard: false, turnsUpWild: true, wildDiscardBinds: true },
    handClass: BindingHand,
    messages: hangzhou,
    replayKind: 'wild',
    // Seat 0 is a real seat, so -1 stands for no binding player. `??` keeps a 0, which `||` would
    // turn into -1.
    restoreMessages: (hand): OutgoingMessage[] => [
      outgoing(hangzhou.Reconect_SELF, { laiz: wildOf(hand), laiziflg: 1, psite: hand.bindingSeat ?? -1 }),
    ],
    winMessages: (hand, wins): OutgoingMessage[] => [resultRecordMessage(hand, wins)],
  },
};

const BLOOD: MahjongGame = {
  rules: { chow: false, winOnDiscard: true, undrawnTiles: 0 },
  messages: blood,
  handClass: BloodHand,
  // A function, so that each call shuffles anew. Only suited tiles are in this wall.
  tiles: () => shuffled(SUITED_VALUES),
  eliminatesBrokePlayers: true,
};

/**
 * Takes over everything else from `BLOOD`, including its rules and tiles, so changes there also
 * apply to these games.
 */
const FLOW: MahjongGame = { ...BLOOD, messages: flowMessages, handClass: FlowHand, passesKongs: true };
const flow = (desk: Desk) => new FlowDesk(desk, FLOW);

export const games: Games = {
  ...Object.fromEntries(Object.entries(GAMES).map(([id, game]) => [id, (desk) => new MahjongDesk(desk, game)])),
  // Has to come after the spread above, which also creates an entry for 1066. This one replaces
  // it, so that the story room gets its own desk.
  1066: (desk) => (desk.room === STORY_ROOM ? new StoryDesk(desk) : new MahjongDesk(desk, GAMES[1066]!)),
  4041: (desk) => new BloodDesk(desk, BLOOD),
  ...Object.fromEntries([4064, 4121, 4122].map((id) => [id, flow])),
};
