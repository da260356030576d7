import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { GmeventName } from '../../core/events/EventName.ts';
import { isPopupDue, markPopupShown } from '../../core/records/popupsShown.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Component } from '../../engine/Component.ts';
import { hub } from '../../hub.ts';
import { ask } from '../../net/ask.ts';
import type { Desk } from '../desk/Desk.ts';
import { mjTools } from '../mjTools.ts';
import type { mjClientBase } from './mjClientBase.ts';

type Table = Pick<Desk, 'playEnterDeskAni' | 'isValid'>;

/** The player sits down in a coin room: the table turns to him, the rules are shown once, then he is matched. */
export function enterGoldGame({ gameDesk }: { gameDesk: Table }): void {
  gameDesk.playEnterDeskAni(() => {
    hub.uiManager.getUiFrm('UiGameUser', (form) => form.show());
    showRulesOnce(() => void offerDoubling(gameDesk));
  });
}

/** Whoever sits down at a game for the first time reads its rules before he goes on. */
export function showRulesOnce(next: () => void): void {
  const { gameID, goldSiteID } = globalData;
  const { ingamerule_img: pictures, ingameroom: rooms } = D.gameInfo[gameID] ?? {};
  const key = rooms?.length ? `${gameID}_${goldSiteID}` : String(gameID);
  const isFor = !rooms?.length || rooms.includes(goldSiteID);
  // The lobby may have shown the same pages a moment ago.
  const isNew = !!pictures?.length && isPopupDue('gamePopUi', key) && isPopupDue('goldPopUi', pictures.join(''));
  if (!isFor || !isNew) {
    next();
    return;
  }
  const done = () => {
    markPopupShown('gamePopUi', key);
    next();
  };
  hub.uiManager.getUiFrm('uigameguidepop', (form) => form.show(gameID, done));
}

/** A card may double the hand, where the room has them. */
async function offerDoubling(desk: Table): Promise<void> {
  const { isPlaying, isCanju, isGuideIng } = hub.storyGuideHelper;
  // Where the story leads back to a game it has a desk for him already.
  if (isPlaying && !isCanju) return;
  if (isGuideIng || globalData.entergame?.anchorId || globalData.isSuibeiRule()) return startGame();
  await hub.doubleCardHelper.canshowDoubleCard((isAllowed) => {
    // Over a slow line the answer may find him back in the hall.
    if (!desk.isValid) return;
    if (!isAllowed) return startGame();
    hub.uiManager.getUiFrm('uigameDoubleStart', (form) => {
      form.show();
      form.setData(globalData.goldSiteID);
    });
  });
}

/** Asks for players. */
export function startGame(): void {
  void hub.deskManager.matchGame(globalData.entergame!);
  hub.uiManager.getUiFrm('UiGameMain', (form) => form.on_init());
}

/** The desk has its players. */
export function onMatched(): void {
  if (globalData.matchID <= 0) hub.uiManager.getUiFrm('uigameConsumeTip', (form) => form.show());
  hub.uiManager.get_loaded_ui('UiGameMain')?.setBtnMeunVisible(true);
}

/** 13050: somebody has coins again. */
export function comeBack(
  { data, gameDesk }: mjClientBase,
  { players, type }: { players: { user_id: number; gold: number }[]; type: number },
): void {
  for (const { user_id: uid, gold } of players) {
    if (gold <= 0 || !data.is_GoldFlyArr.includes(uid)) continue;
    const site = mjTools.getUidToSiteInGame(uid);
    data.is_GoldFlyArr = data.is_GoldFlyArr.filter((other) => other !== uid);
    hub.uiManager.get_loaded_ui('UiGameUser')?.showBroke(site, false);
    if (uid !== globalData.myUid) hub.uiManager.getUiFrm('uiGamegoldflytip', (form) => form.hide_tips(site));
    hub.uiManager.getUiFrm('uiGameGoldFlyAni', (form) => {
      form.show();
      form.show_Ani(site, false);
    });
  }
  if (type === 3) gameDesk.scheduleOnce(() => eventMananger.sendEvent(GmeventName.g_goldPiaofenEnd), 0.05);
}

const SECONDS_TO_STAY = 4;

/** 13096: somebody has left after the hand; the others look for a new desk. */
export function desk_destroy({ gameDesk }: { gameDesk: Component }, { desk_id }: { desk_id: number }): void {
  const { deskStateType, deskID, matchID } = globalData;
  // From table to table the tournament leads.
  if (deskStateType !== DeskState.over || desk_id !== deskID || matchID > 0) return;
  globalData.deskStateType = DeskState.gone;
  const again = () => {
    gameDesk.unschedule(again);
    hub.uiManager.HideFrm('UiHallTip');
    hub.deskManager.goldAgainPlayGame(globalData.goldSiteID);
  };
  gameDesk.scheduleOnce(again, SECONDS_TO_STAY);
  for (const name of ['uiGamediss', 'uigameBigHu', 'UiPokerDiss']) hub.uiManager.HideFrm(name);
  ask({ message: '有玩家退出，现在为您重新匹配', ok: '确定' }, again);
}
