/*
 * Supplies the rule page of room 4137 as plain data: `rule` explains the game in words, and `demo`
 * shows example hands.
 */
import type { RuleFile } from '../../src/hall/school/rules/ruleFile.ts';
import {
  example,
  luckyWins,
  mixedSuit,
  pairs,
  payers,
  plain,
  quads,
  suit,
  text,
  triplets,
  withWild,
} from '../mahjong/ruleEntries.ts';

/**
 * In the 次胡 example, the kong of 5筒 makes a plain win worth 2, and the 次胡 doubles it to 4. The
 * label and the number beside it both state this result.
 */
export const ruleTexts: Record<string, RuleFile> = {
  rule_4137: {
    name: '次胡麻将',
    rule: {
      info: [
        text('牌数', '共一百三十六张：条、万、筒各三十六张，风牌十六张，箭牌十二张。'),
        text('次牌', '发牌后翻开一张，同类的下一张就是次牌，胡牌时可以代替任何牌，打出后别人不能要。'),
        text('次胡', '杠牌后能听牌，牌墙里又还有次牌时，可以选“次”：杠牌的同时用次牌胡牌，赢分翻倍。'),
        text(
          '杠牌',
          '也可以只杠不次，从牌墙摸一张。胡牌时每有一副杠，多赢一倍底分。可以吃、碰和杠，自摸和点炮都可以胡。',
        ),
        payers,
        luckyWins,
      ],
    },
    demo: {
      info: [
        withWild(
          example(
            '次胡 4倍',
            4,
            '杠了 5 筒，次牌代替 7 筒做将。平胡加一副杠是两倍，次胡再翻倍。',
            '123456789万 7筒 9条',
            '5555筒',
          ),
          '9条',
        ),
        plain,
        triplets,
        mixedSuit,
        suit,
        pairs,
        quads(),
      ],
    },
  },
};
