import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { randomInt } from '../../core/tools/random.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { STORY_ROOM } from '../../services/rooms/storyRoom.ts';
import { mjTools } from '../mjTools.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { common } from '../protocol/common.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { openSettlement, showScores } from './end.ts';
import type { mjClientBase } from './mjClientBase.ts';
import type { Offer } from './offer.ts';
import { defineSteps, extendStep, type Steps } from './steps.ts';
import { handleOffer } from './turns.ts';

/** What the other players say after a pong, after a kong, and at the start of a hand. */
const PUNG_LINES = ['哼，牌技不赖嘛，下次输赢可不一定了。', '不过是运气好点罢了，可别得意！'];
const KONG_LINES = ['哎呀，让让人家嘛。', '呜呜，可恶，这次就算你运气好！'];
const WISE_LINES = ['跻攀分寸不可上,失势一落千丈强。', '失之千里，差之毫厘。'];
/** `WISE_LINES` are spoken by the last of the three other players. */
const LAST_VIEW = 3;
const LAST_JU = 1;

/**
 * True while the player is in the story for new players. After a restart, the step of the story isn't known yet, so the
 * room is checked, too.
 */
export const isInStory = (): boolean => hub.storyGuideHelper.isGuideIng || globalData.goldSiteID === STORY_ROOM;

/**
 * After a player's move, makes the next player at the table say one of these lines. Nothing is said if the next player
 * is the user.
 */
const remarkByNextPlayer =
  (lines: readonly string[]) =>
  (_client: unknown, { pSite }: { pSite: Seat }) =>
    showRemark(mjTools.site_2_index(pSite) + 1, lines);

function showRemark(view: number, lines: readonly string[]): void {
  hub.uiManager.get_loaded_ui('UiGameUser')?.talk(view, lines[randomInt(0, lines.length)]!);
}

/** At the start of a hand, one of the first two other players says something, and the last one always does. */
function greetPlayer(): void {
  const linesByPlayer = [PUNG_LINES, KONG_LINES];
  const speaker = randomInt(0, linesByPlayer.length);
  const speakerView = speaker + 1;
  showRemark(speakerView, linesByPlayer[speaker]!);

  showRemark(LAST_VIEW, WISE_LINES);
}

/** The steps of a coin table for a player who is in the story for new players. */
export const storySteps = (steps: Steps<mjClientBase>): Steps<mjClientBase> => ({
  ...steps,
  ...defineSteps(common, {
    room_99: { play: leaveClosedRoom, holdSeconds: 0 },
    OPT_INIT: extendStep(steps[common.OPT_INIT], greetPlayer),
    OPT_PENG: extendStep(steps[common.OPT_PENG], remarkByNextPlayer(PUNG_LINES)),
    OPT_MGANG: extendStep(steps[common.OPT_MGANG], remarkByNextPlayer(KONG_LINES)),
    OPT_AGANG: extendStep(steps[common.OPT_AGANG], remarkByNextPlayer(KONG_LINES)),
    OPT_BGANG: extendStep(steps[common.OPT_BGANG], remarkByNextPlayer(KONG_LINES)),
    // Runs before the settlement opens, because the settlement checks how far the story is.
    coinHandSettled: extendStep(steps[Hall.coinHandSettled.id], () => {
      if (hub.storyGuideHelper.isGuideIng) hub.storyGuideHelper.setGuideToGift();
    }),
  }),
  ...(globalData.goldSiteID === STORY_ROOM && handSteps(steps)),
});

/** Steps for the story's own hand. All other hands are played as usual. */
const handSteps = (steps: Steps<mjClientBase>): Steps<mjClientBase> =>
  defineSteps(common, {
    OPT_CHU_PAI: extendStep(steps[common.OPT_CHU_PAI], clearQuestion),
    OPT_HU: extendStep(steps[common.OPT_HU], clearQuestion),
    OPT_RESULT: { play: showStoryScores, holdSeconds: 5 },
    OPT_OPERLIST: { ...steps[common.OPT_OPERLIST], play: askInStory },
    FRIEND_ROOM_RESULT: { play: settleStory, holdSeconds: 0 },
  });

function leaveClosedRoom(): void {
  eventMananger.sendEvent(EventName.on_gamebf__closeroom, () => hub.UiToast.showToast('房间已结束'));
}

/** Delays the offer of moves until the character who hosts the story has asked the player to take over her hand. */
function askInStory(client: mjClientBase, message: Offer): void {
  allowGoodDiscards(client, message);

  // `canjuStartCallBack` is set until the host begins to talk.
  const story = hub.storyGuideHelper;
  const { canjuStartCallBack: startTalking } = story;
  const isHostBusy = !!startTalking || hub.uiManager.getUIVisible('uiHallStoryGuide');
  const mustWaitForHost = story.isCanju && isHostBusy;
  if (!mustWaitForHost) {
    handleOffer(client, message);
    return;
  }

  // The player has the full time for the move once the host has finished.
  client.gameDesk.deskLeftNum.stopTimer();
  story.canjuNextCallBack = () => {
    client.gameDesk.deskLeftNum.startTimer(globalData.trusteeshipTime() - 1);
    handleOffer(client, message);
  };

  // The host begins only at the first offer. Later ones may arrive while she is still talking.
  story.canjuStartCallBack = null;
  startTalking?.();
}

/** Only good discards can be touched, so that the player can't spoil the hand. */
function allowGoodDiscards({ data, gameDesk }: mjClientBase, { optArr }: Offer): void {
  const discards = optArr.filter(({ operCode }) => operCode === Opt_Enum_MJ.OPT_CHU_PAI);
  data.hand.allowed = discards.length ? discards.map(({ paiArr }) => paiArr[0]!.paiVal) : null;
  gameDesk.align();
}

/** Called when the player has moved, or the server has moved for them. */
function clearQuestion({ data }: mjClientBase, { pSite }: { pSite: Seat }): void {
  if (pSite !== globalData.mySite) return;
  data.hand.allowed = null;
  hub.storyGuideHelper.canjuNextCallBack = null;
}

/** Scores of the story's hand are sent in hundredths of the stake. */
const STAKE_SCALE = 100;

/** Handles `OPT_RESULT`: the result of the hand. */
async function showStoryScores(client: mjClientBase, { scoreArr }: MessageOf<typeof common.OPT_RESULT>): Promise<void> {
  const stake = hub.storyGuideHelper.canjuDijin;
  const players = globalData.deskPlayers.map(({ uid, site, score }) => {
    const change = scoreArr.find(({ pSite }) => pSite === site)?.change ?? 0;
    const coinsWon = (change / STAKE_SCALE) * stake;
    return { user_id: uid, cur_score: score, real_score: coinsWon };
  });

  // The same content as that of `coinsPaid`, which the server doesn't send for this hand.
  const patternNames = scoreArr.map(({ txt }) => txt).join();
  const scores = { desk_id: globalData.deskID, is_over: 0, extradata: patternNames, players };

  client.data.currSuanfen13009 = scores;
  await showScores(client, scores);
}

/**
 * Handles `FRIEND_ROOM_RESULT`: opens the settlement of the story's hand. In all other hands, `coinHandSettled` does
 * that.
 */
function settleStory(client: mjClientBase): Promise<void> {
  hub.storyGuideHelper.setGuideToGift();
  const scores = client.data.currSuanfen13009?.players ?? [];
  const players = scores.map(({ user_id, real_score, cur_score = 0 }) => {
    return { user_id, real_score, init_score: cur_score, is_double: 0 };
  });
  return openSettlement(client, { players, is_last_ju: LAST_JU });
}
