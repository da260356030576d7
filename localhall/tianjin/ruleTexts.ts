/*
 * Holds the Chinese rule pages for the Tianjin mahjong games, keyed by `rule_` plus the number
 * that the game has in `GAMES`. Sections that several games share are constants, each game lists
 * its sections in display order, and `game` adds the same scoring examples to every page.
 */
import type { RuleFile } from '../../src/hall/school/rules/ruleFile.ts';
import { example, text, withWild } from '../mahjong/ruleEntries.ts';

const tiles = text('牌数', '共一百三十六张：条、万、筒各三十六张，风牌十六张，箭牌十二张。可以碰和杠，不能吃。');
/**
 * These doublings multiply: if the banker doubles and a player picks 拉二, the two settle at 2 × 4 =
 * 8 times.
 */
const banker = text(
  '坐庄与拉庄',
  '发牌前庄家选择是否坐庄，其余玩家选择是否拉庄。庄家与这名玩家之间的输赢，坐庄翻一番，拉一翻一番，拉二翻两番。',
);
const wild = text('混牌', '发牌后翻开一张牌，它和它的下一张都是混牌，胡牌时可以代替任何牌。');
const win = text(
  '胡牌',
  '四组顺子或刻子，加一对将牌。只能自摸，不能点炮胡。自己打出过混牌，本局就不能再胡。所有倍数相乘，一家最多付三十二倍底分。',
);
const kongs = text(
  '杠与铲',
  '杠牌由其余每家付分：明杠和补杠一倍底分，暗杠两倍。风牌和箭牌的杠叫“铲”，再多付一倍。没有人胡牌也照付，坐庄和拉庄不翻番。',
);
/**
 * Only for games that keep all five sections. 1079 has its own wild tiles and 4035 its own banker
 * rule, so they list their sections one by one.
 */
const plain = [tiles, banker, wild, win, kongs];
const friends = (more = '') =>
  text('好友房', `坐庄、拉庄和加番以创建房间时的选择为准。没选加番的番型，胡牌时少翻一番。${more}`);

/**
 * The pattern names repeat what `winNames` returns, so change both together. Multipliers are
 * products: 本混 (2) with 龙 (4) gives 8.
 */
const demo: RuleFile['demo'] = {
  info: [
    example('素胡 提溜 2倍', 2, '手里没有混牌，也没有下面的番型。', '123条 456筒 789筒 中中中 9条 9条'),
    withWild(
      example(
        '混吊 2倍',
        2,
        '四组牌已经齐全，混牌单吊，摸到哪张都能胡。这里一万是混牌。',
        '123条 456筒 789筒 中中中 1万 9条',
      ),
      '1万',
    ),
    example('捉五 2倍', 2, '手里有四万和六万，摸到五万胡牌。', '123条 789筒 中中中 白白 46万 5万'),
    example('杠开 2倍', 2, '杠牌后补到的牌正好胡牌。', '123条 456筒 99条 78筒 9筒', '中中中中'),
    example('龙 4倍', 4, '同一花色从一到九。', '123456789条 中中 55筒 5筒'),
    withWild(example('本混 龙 8倍', 8, '龙的花色里有混牌。这里九万是混牌。', '123456789万 中中 55筒 5筒'), '9万'),
  ],
};

const game = (name: string, ...info: ReturnType<typeof text>[]): RuleFile => ({ name, rule: { info }, demo });

export const ruleTexts: Record<string, RuleFile> = {
  rule_4010: game('天津麻将', ...plain, friends()),
  rule_1079: game(
    '刮大风',
    tiles,
    banker,
    text(
      '混牌',
      '发牌后翻开一张牌。翻到风牌，东南西北都是混牌；翻到箭牌，中发白都是混牌；翻到别的牌，它和下一张是混牌。胡牌时，混牌可以代替任何牌。',
    ),
    win,
    kongs,
    friends(),
  ),
  rule_1080: game(
    '天津上台',
    ...plain,
    text('亮风牌和箭牌', '中发白三张齐全可以一起亮出，东南西北四张齐全可以一起杠出。'),
    text('独暴', '打出一张牌后听牌，就可以独暴。以后只能打出摸到的牌，胡牌时赢分翻一番。'),
    text('上台', '听牌时手里有混牌，还可以上台：一张混牌上大台，两张上二台，最高上六台。每上一台，胡牌时赢分翻一番。'),
    friends('独暴和上台选了加番，再多翻一番。'),
  ),
  rule_4098: game('天津翻倍', ...plain, text('过胡', '可以胡牌时，也可以选择过胡。每过一次，以后胡牌时赢分翻一番。')),
  rule_4035: game(
    '天津下炮',
    tiles,
    text(
      '下炮',
      '发牌前每人选择下炮，最多四炮。胡牌时，赢家和输家下的每一炮另加一份底分，不算在三十二倍以内。好友房也可以固定炮数。',
    ),
    text('拉庄', '庄家一直坐庄，翻一番。其余玩家可以拉庄，拉一翻一番，拉二翻两番，只算在自己与庄家之间。'),
    wild,
    win,
    kongs,
  ),
};
