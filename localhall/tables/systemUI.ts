import { kShopMenu } from '../../src/core/constants/menus.ts';
import { share_type } from '../../src/net/share/SharePointType.ts';
import type { TableRows } from '../resources.ts';

/**
 * Each group contains the rule sets of mahjong games that share a lobby. The first one represents the group in the
 * hall's collection.
 */
const MAHJONG = [
  [401, 406, 411],
  [403, 450],
  [440, 441],
  [407, 408, 409, 451],
  [431, 432],
  [433],
  [443, 444],
  [423, 422, 424],
  [420, 421, 404],
  [405],
  [442],
  [16],
];

/** The lobby of 血战到底 alone, in which tasks for this rule set can be done. */
export const BLOOD_LOBBY = 402;

/** The windows that the hall's entries open. If a window doesn't exist yet, the navigation tells the player. */
export const systemUI: TableRows<'systemUI'> = {
  id: 'id',
  rows: [
    // Entry 4 is for players who have lost too much to stay in any room of a game.
    ...[1, 4].map((id) => ({
      id,
      uiName: 'UiGoldCollection' as const,
      args: [{ rule_ids: MAHJONG.map(([first]) => first), title: '麻将' }],
      des: '麻将',
    })),
    // Each lobby has the id of its first rule set.
    ...MAHJONG.map((rules) => ({
      id: rules[0]!,
      uiName: 'UiGoldMain' as const,
      args: [{ rule_ids: rules, left_active: rules.length > 1 }],
      des: '麻将',
    })),
    // Lobbies for a single rule set, to which tasks and invitations lead. In the lobby that it shares with other rule
    // sets, the one played last would be selected instead.
    { id: BLOOD_LOBBY, uiName: 'UiGoldMain', args: [{ rule_ids: [401] }], des: '血战到底' },
    { id: 411, uiName: 'UiGoldMain', args: [{ rule_ids: [411] }], des: '穗贝血战' },
    { id: 2, uiName: 'UiGoldMain', args: [{ rule_ids: [2, 12, 13, 14, 17], left_active: true }], des: '卡五星' },
    { id: 3, uiName: 'UiGoldMain', args: [{ rule_ids: [3, 15], left_active: true }], des: '斗地主' },
    { id: 14, uiName: 'UiGoldMain', args: [{ rule_ids: [4] }], des: '掼蛋' },
    { id: 5, uiName: 'toThirdGame', args: [{ gameid: 6001, scenceName: 'gamemain_c10ttl' }], des: '凑十' },
    { id: 6, uiName: 'UiGoldMain', args: [{ rule_ids: [6] }], des: '象棋' },
    { id: 7, uiName: 'UiBfMain', args: [], des: '好友房' },
    { id: 8, uiName: 'MatchMainWindow', args: [], des: '比赛' },
    { id: 9, uiName: 'UiHallTask', args: [], des: '任务' },
    { id: 10, uiName: 'uiShoppingMallEx', args: [kShopMenu.DRESS_UP], des: '商城' },
    { id: 11, uiName: 'toShare', args: { share_type: share_type.type_7 }, des: '分享' },
  ],
};
