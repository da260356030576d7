/*
 * Builds the rules page entry for a tile-buying game: a list of texts and a set of example hands.
 * Multipliers come from the `gameHu` and `Jackpot` tables and the ready threshold from
 * `MIN_READY_STEPS`, so these follow their sources. Other numbers, such as the limit of twenty
 * tiles, are written into the texts and have to be changed there.
 */
import type { RuleFile } from '../../src/hall/school/rules/ruleFile.ts';
import { maipai_hu_type as Hu } from '../../src/variants/buytiles/MaipaiHuCheck.ts';
import { MIN_READY_STEPS } from '../activities/buyTiles.ts';
import { gameHu } from '../tables/gameHu.ts';
import { Jackpot } from '../tables/Jackpot.ts';
import { example, text } from './ruleEntries.ts';

/**
 * Descriptions and example hands for the rules page, by the name of the pattern. Patterns that depend on when the hand
 * wins have no example.
 */
const HANDS: Record<string, [des: string, hand: string, ...kongs: string[]]> = {
  七对: ['七个对子。', '1133条 5577条 2244筒 99筒'],
  豪华七对: ['七对里有四张相同的牌。', '1133条 5577条 2222筒 99筒'],
  双豪华七对: ['七对里有两组四张相同的牌。', '1133条 5555条 2222筒 99筒'],
  三豪华七对: ['七对里有三组四张相同的牌。', '1111条 5555条 2222筒 99筒'],
  大四喜: ['东南西北都是刻子或杠。', '东东东南南南西西西北北北 55条'],
  小四喜: ['三种风牌是刻子或杠，第四种是将牌。', '东东东南南南西西西北北 567条'],
  十八罗汉: ['四组都是杠，加一对将牌。', '55条', '1111条', '7777条', '2222筒', '东东东东'],
  根: ['有杠，或手里有四张相同的牌。', '123条 456条 345筒 99筒', '7777条'],
  一条龙: ['同一花色从一到九。', '123456789条 234筒 东东'],
  碰碰胡: ['四组刻子，加一对将牌。', '222888条 333筒 东东东 44筒'],
  清一色: ['整副牌只有一门花色。', '12345678999222条'],
  混一色: ['一门花色加风牌。', '123456789条 东东东南南'],
  鸡胡: ['没有其他牌型的胡牌。', '123条 456条 345筒 678筒 55条'],
};

/**
 * Called while the module loads, so a type without a row in `gameHu` throws on import.
 */
const multiplierOf = (type: number) => gameHu.rows.find(({ id }) => id === type)!.huType;

export const buyTiles: RuleFile = {
  name: '买牌',
  rule: {
    info: [
      text('牌数', '共八十八张：条、筒各三十六张，风牌十六张。没有万、箭牌和花牌。'),
      text('玩法', '支付入场费后得到十四张牌，打出一张，再花金币买一张，每局最多买二十张。买得越多，下一张越贵。'),
      text('杠牌', '手里有四张相同的牌时可以暗杠，杠后要再买一张，同样计入二十张。'),
      text('胡牌', '凑成四组顺子或刻子加一对将牌，或七个对子即可胡牌。各牌型的倍数相加，乘以单倍奖励就是所得。'),
      text(
        '加倍',
        `起手十四张直接胡牌是天胡，加${multiplierOf(Hu.TIANHU)}倍。用杠后买的牌胡牌是杠上开花，加${multiplierOf(Hu.GANGSHANG_KAIHUA)}倍。用最后一张牌胡牌是海底捞月，加${multiplierOf(Hu.HAIDI_LAOYUE)}倍。连续胡牌时，再加${Jackpot.rows[0]!.Winning_multiple}倍。`,
      ),
      text('听牌', `买牌和杠牌合计满${MIN_READY_STEPS}次后，再买的牌才可能胡牌。起手十四张已经成胡的，可以直接胡牌。`),
      text('最后一张', '第二十张牌不能打出：不能胡牌，或放弃胡牌，本局结束。'),
      text('奖池', '连续胡牌达到房间要求的次数，可按比例瓜分奖池。未胡牌或放弃牌局，次数重新计算。'),
    ],
  },
  demo: {
    info: gameHu.rows.flatMap(({ huDesc, huType }) => {
      // The rows decide the order and the multipliers, and `HANDS` adds the texts. Without an
      // entry for `huDesc`, `des` is undefined and the row is left out. For 十八罗汉, `tiles` holds
      // the pair 55条 followed by four kongs.
      const [des, ...tiles] = HANDS[huDesc] ?? [];
      return des ? [example(`${huDesc} ${huType}倍`, huType, des, ...(tiles as [string]))] : [];
    }),
  },
};
