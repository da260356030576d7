/*
 * Builds the desks for the game ids 4127 and 4142. `redGame` turns the rule numbers of a room into
 * a description of the game: its rules, its tiles, its arranged first hand, and the messages for
 * the start, a win and a restored table. `flowerGame` begins with that description and replaces or
 * extends what flowers change, so an edit in `redGame` reaches both games unless `flowerGame`
 * overrides that part.
 */
import { shuffleArray } from '../../src/core/tools/random.ts';
import { optionsOf } from '../../src/services/rooms/roomOptions.ts';
import { SUITED_VALUES } from '../../src/table/rules/blocks.ts';
import { nameToAnnounce } from '../../src/table/screens/winSigns.ts';
import { messages, withFlowers } from '../../src/variants/hzmj/messages.ts';
import type { Games } from '../Desk.ts';
import { MahjongDesk } from '../mahjong/MahjongDesk.ts';
import { type MahjongGame, type OutgoingMessage, outgoing } from '../mahjong/MahjongGame.ts';
import { resultRecordMessage, winsMessage } from '../mahjong/resultMessages.ts';
import { shuffled } from '../mahjong/Wall.ts';
import { FLOWERS, FlowerHand } from './FlowerHand.ts';
import { RedHand, type RedRules, ZHONG } from './RedHand.ts';

const VALUES = [...SUITED_VALUES, ZHONG];
const plainTiles = () => shuffled(VALUES);

/**
 * Both games read the option for birds with the id 4127, because `flowerGame` goes through
 * `redGame`. With one bird, `RedHand` counts it as a hit whatever its value is; with four, a bird
 * has to be a 1, 5, 9 or red dragon.
 */
const rulesFor = (rule: readonly number[]): RedRules => ({
  chow: false,
  winOnDiscard: true,
  undrawnTiles: 8,
  values: VALUES,
  wild: [ZHONG],
  birdCount: optionsOf(4127, rule).fourBirds ? 4 : 1,
});

const redGame = (rule: readonly number[]): MahjongGame<RedHand> => ({
  rules: rulesFor(rule),
  messages,
  handClass: RedHand,
  tiles: plainTiles,
  // The first hand is arranged so that the player can discard a red dragon, wait for the 3筒, and draw it. The next player
  // discards one, too, which bots don't do in other hands.
  firstHands: [
    [
      '12345678万 55条 19筒 中中 2筒 3筒',
      '147条 258筒 369万 1条 4筒 7万 2条 中 7条',
      '258条 147筒 147万 3条 6筒 9条 2万 8筒 4万',
      '369条 369筒 258万 4条 7筒 11万 9万 8条',
      '5万 2条 9筒 中',
    ],
  ],
  hasQuietStart: true,
  // The rules of the room determine how the birds (bonus tiles) are shown.
  recordedMessages: [messages.ROOM_RULES, messages.BIRDS],
  startMessages: (): OutgoingMessage[] => [outgoing(messages.ROOM_RULES, { wanfaVal: rule })],
  // Requires a finished hand, because `outcome` is null before that. The two lists of birds
  // differ: if a red dragon and a 1 turn up among four birds, both are in `niaoValue`, but `flag`
  // is 1 just for the dragon.
  winEffects: ({ outcome, birds, board }): OutgoingMessage[] => {
    const { winner, kinds } = outcome!;
    const announcedName = nameToAnnounce(kinds.map(({ name }) => name));
    return [
      outgoing(messages.PATTERN_NAMES, {
        huname: board.seats.map((_, seat) => (seat === winner ? announcedName : '')),
      }),
      outgoing(messages.BIRDS, {
        niaodata: birds.map(({ value }) => ({ value, flag: Number(value === ZHONG) })),
        zhongniaodata: [{ huflag: 1, niaoValue: birds.filter(({ isHit }) => isHit).map(({ value }) => value) }],
      }),
    ];
  },
  // Sends the number of discarded red dragons, not the factor: a seat with two of them is sent as
  // 2, although `factorOf` returns 4.
  restoreMessages: (hand): OutgoingMessage[] => [
    outgoing(messages.Reconect_SELF, { chuHzNum: hand.board.seats.map((_, seat) => hand.discardedDragons(seat)) }),
    outgoing(messages.ROOM_RULES, { wanfaVal: rule }),
  ],
  winMessages: (hand, wins): OutgoingMessage[] => [winsMessage(hand, wins), resultRecordMessage(hand, wins)],
});

/**
 * The `!` marks below rely on `redGame` setting these optional parts. Removing one there breaks
 * this game at run time, not when types are checked.
 */
const flowerGame = (rule: readonly number[]): MahjongGame<FlowerHand> => {
  const game = redGame(rule);
  return {
    ...game,
    messages: withFlowers,
    handClass: FlowerHand,
    // Shuffles again after adding the flowers, which would otherwise all lie together at the end
    // of the list.
    tiles: () => shuffleArray([...plainTiles(), ...FLOWERS]),
    drawMessageIds: [withFlowers.REPLACEMENT_TILES],
    recordedMessages: [...game.recordedMessages!, withFlowers.WIN_MULTIPLIERS],
    // In the arranged first hand, the player holds two flowers, and draws a third one while replacing them.
    firstHands: [['12345678万 55条 春梅 中中 1筒 冬 9筒 2筒 3筒', ...game.firstHands![0]!.slice(1)]],
    startMessages: (hand) => [...game.startMessages!(hand), hand.points],
    restoreMessages: (hand, viewer) => [...game.restoreMessages!(hand, viewer), hand.points],
  };
};

export const games: Games = {
  4127: (desk) => new MahjongDesk(desk, redGame(desk.plan.rule)),
  4142: (desk) => new MahjongDesk(desk, flowerGame(desk.plan.rule)),
};
