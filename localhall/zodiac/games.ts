import { shuffleArray } from '../../src/core/tools/random.ts';
import { tileValues } from '../../src/table/board/notation.ts';
import { SUITED_VALUES } from '../../src/table/rules/blocks.ts';
import { animalKinds, dbxlKinds } from '../../src/variants/zodiac/kinds.ts';
import { animals, dbxl, requests, stars } from '../../src/variants/zodiac/messages.ts';
import type { Games } from '../Desk.ts';
import { plainGame } from '../mahjong/MahjongGame.ts';
import { type ZodiacGame, zodiacDesk } from './ZodiacDesk.ts';
import { ZodiacHand } from './ZodiacHand.ts';

const SIGNS = tileValues('123456789筒 猴猪鼠兔马鸡牛蛇羊狗虎龙');
const GODS = tileValues('福禄寿');
const BONUS_TILES = tileValues('春夏秋冬梅兰竹菊 元元宝宝');

const rules = { ...plainGame, chow: false, mustLayAsideFirst: true };
const fourCopiesOf = (values: readonly number[]) => values.flatMap((value) => [value, value, value, value]);

const treasures: ZodiacGame = {
  rules: { ...rules, values: SUITED_VALUES },
  messages: dbxl,
  handClass: ZodiacHand,
  requests,
  tiles: () => shuffleArray([...fourCopiesOf(SUITED_VALUES), ...BONUS_TILES]),
  zodiac: { maxTimes: 32, hasStars: false, hasAnger: true, hasFate: true },
  kinds: dbxlKinds,
  confirmsPayment: () => true,
  eliminatesBrokePlayers: true,
  // The card that multiplies a win in anger, and the last phase, in which winners turn over three tiles at a time.
  recordedMessages: [dbxl.ANGER_VALUES, dbxl.ANGER_CARD, dbxl.ENTER_JSSK],
  // In the arranged first hand, the player lays aside a flower and a treasure (a tile that raises the multiplier), and
  // has a ready hand from the first discard on. Then they pay for several kongs, and become angry enough to multiply
  // their win with a card.
  firstHands: [
    [
      '春元 123条 234万 234筒 78条 8筒 8万 8筒 67万 6条 9筒 ? 9条 ??? 6条 ?? 9条 ?? 6条 ?? 9条',
      '9999万 55条 56筒 15万 9筒 4条',
      '1111筒 1453条 57万 56筒',
    ],
  ],
};

const zodiac: ZodiacGame = {
  ...treasures,
  rules: { ...rules, values: SIGNS, wild: GODS },
  messages: animals,
  showsWinCoins: true,
  tiles: () => shuffleArray([...fourCopiesOf(SIGNS), ...GODS, ...BONUS_TILES]),
  zodiac: { maxTimes: 64, hasStars: true, hasAnger: true, hasFate: false },
  kinds: animalKinds,
  confirmsPayment: (isFlip) => isFlip,
  firstHands: [
    [
      '夏宝 234678筒 鼠鼠鼠羊羊虎牛虎猴兔羊??虎??虎??羊',
      '9999筒 猴猴马鸡 25筒 狗狗',
      '龙龙龙龙兔马 145筒 蛇鸡',
      '猪猪猪猪牛牛兔 126筒 马',
    ],
  ],
};

const signs: ZodiacGame = {
  ...zodiac,
  messages: stars,
  showsWinCoins: false,
  zodiac: { ...zodiac.zodiac, hasAnger: false },
  confirmsPayment: (isFlip) => !isFlip,
};

export const games: Games = { 4123: zodiacDesk(treasures), 4146: zodiacDesk(zodiac), 4150: zodiacDesk(signs) };
