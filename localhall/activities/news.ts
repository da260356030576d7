import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import type { NoticeData } from '../../src/ui/rules/UiActNotice.ts';
import type { PictureData } from '../../src/ui/rules/UiActPicture.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { refuse } from '../handler.ts';
import { addItems } from '../handlers/bagItems.ts';
import { type Player, playerData } from '../Players.ts';
import { rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { FESTIVAL_TASKS } from '../tables/systemUI.activities.ts';
import { ANCHORS } from '../tables/systemUI.anchors.ts';
import { DRESS_SUMMON } from '../tables/systemUI.summon.ts';
import { TOWN_RANKING } from '../tables/systemUI.town.ts';

const { ActTypePicture, ActTypeNotice } = ActiveType;
const { Act, Notice } = ActMainTagType;

/** Values of `jump`, which tell the client what a tap on a picture does. */
const GO = 1;
const CLAIM = 7;
/** Ids of the screens that a tap on a picture can open, see `systemUI`. */
const MAHJONG = 1;
const TOURNAMENTS = 8;

const PICTURES: Record<number, PictureData> = {
  1101: { url: 'art://banner-tournament', jump: GO, link: TOURNAMENTS },
  1102: { url: 'art://banner-festival', jump: CLAIM },
  1103: { url: 'art://banner-festival', jump: CLAIM },
  1111: { url: 'art://banner-festival', jump: GO, link: DRESS_SUMMON },
  1112: { url: 'art://banner-newgame', jump: GO, link: MAHJONG },
  1114: { url: 'anchors://banner', jump: GO, link: ANCHORS },
  1115: { url: 'town://banner', jump: GO, link: TOWN_RANKING },
};
const GIFT_REWARD = 411;
/** Buttons below the gift: one that closes the popup, and one that opens the page on which the tokens are spent. */
const FESTIVAL_BUTTONS = { reward_type: [1, 4], reward_multiple: [0, FESTIVAL_TASKS] };

/** The notices that the player has opened. */
const readNotices = (player: Player) => playerData<number[]>(player, 'readNotices', () => []);

const claimedPictures = (player: Player) => playerData<number[]>(player, 'pictures', () => []);
const canClaim = (player: Player, act_id: number) =>
  PICTURES[act_id]?.jump === CLAIM && !claimedPictures(player).includes(act_id);

export const activities: LocalActivity[] = [
  { act_id: 1100, act_type: ActTypeNotice, act_name: '更新公告', scenes: [], page: Notice },
  { act_id: 1101, act_type: ActTypePicture, act_name: '每日比赛', scenes: [], page: Notice },
  { act_id: 1102, act_type: ActTypePicture, act_name: '花灯节\\n送好礼', act_corner: 2, scenes: [], page: Notice },
  {
    // Without a page in the activity center, the picture opens in a window of its own.
    act_id: 1103,
    act_type: ActTypePicture,
    act_name: '花灯节见面礼',
    scenes: ['LATER_LOGIN'],
    isDue: (player) => canClaim(player, 1103),
  },
  { act_id: 1111, act_type: ActTypePicture, act_name: '灯会装扮', scenes: ['SHOP_BANNER'] },
  { act_id: 1112, act_type: ActTypePicture, act_name: '新玩法', scenes: ['SHOP_BANNER'] },
  { act_id: 1114, act_type: ActTypePicture, act_name: '主播专区', scenes: [], page: Act },
  { act_id: 1115, act_type: ActTypePicture, act_name: '小镇排行', scenes: [], page: Act },
];

export const kinds: ActivityKinds = {
  [ActTypeNotice]: {
    data: (player, { act_id }): NoticeData => {
      // The client only requests a notice when the player opens it.
      const opened = readNotices(player);
      if (!opened.includes(act_id)) opened.push(act_id);
      return { title: '灯会版本更新', url: 'ab_text://notice_update' };
    },
    // A notice has no reward, but a red dot until the player has read it.
    claimable: (player, { act_id }) => Number(!readNotices(player).includes(act_id)),
  },
  [ActTypePicture]: {
    data: (player, { act_id }): PictureData => ({
      ...PICTURES[act_id],
      receive_reward_id: Number(claimedPictures(player).includes(act_id)),
    }),
    claimable: (player, { act_id }) => Number(canClaim(player, act_id)),
    claim: (hall, player, { act_id }) => {
      if (!canClaim(player, act_id)) return refuse(ActivityError.NOTHING_TO_CLAIM);
      claimedPictures(player).push(act_id);

      const tokens = rewardOf(GIFT_REWARD);
      addItems(hall, player, tokens);
      const popup = { window_type: 0, data: tokens, extra_compensate: [], ...FESTIVAL_BUTTONS };
      hall.push(player.user_id, Hall.rewardReceived, popup);
      return {};
    },
  },
};
