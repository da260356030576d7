import { D } from '../../core/config/D.ts';
import { isPopupDue, markPopupShown } from '../../core/records/popupsShown.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Component } from '../../engine/Component.ts';
import { hub } from '../../hub.ts';
import { showQuestion } from '../../net/questions.ts';
import { usesCoins } from '../../services/rooms/roomRows.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { showAndSetUp, showForm } from '../../ui/forms/showForm.ts';
import type { Desk } from '../desk/Desk.ts';

type Table = Pick<Desk, 'playEnterDeskAni' | 'isValid'>;

/**
 * Called when the player sits down in a coin room: moves the camera to the table, shows the rules once, then looks for
 * other players.
 */
export function enterGoldGame({ gameDesk }: { gameDesk: Table }): void {
  gameDesk.playEnterDeskAni(() => {
    showForm('UiGameUser');
    showRulesOnce(() => void offerDoubling(gameDesk));
  });
}

/**
 * Shows the rules to players who sit down at a game for the first time. `onDone` runs afterwards, or at once if there
 * is nothing to show.
 */
export function showRulesOnce(onDone: () => void): void {
  const { gameID, goldSiteID } = globalData;
  const { ingamerule_img: pages = [], ingameroom: roomsWithRules = [] } = D.gameInfo[gameID] ?? {};

  // Some games have rules to show only in certain rooms. There, they are shown once for each room.
  const isForAllRooms = !roomsWithRules.length;
  const isForThisRoom = isForAllRooms || roomsWithRules.includes(goldSiteID);
  const key = isForAllRooms ? String(gameID) : `${gameID}_${goldSiteID}`;

  // The hall may already have shown the same pages.
  const isNew = isPopupDue('gamePopUi', key) && isPopupDue('goldPopUi', pages.join(''));
  const mustShow = pages.length > 0 && isForThisRoom && isNew;
  if (!mustShow) {
    onDone();
    return;
  }

  const onClose = () => {
    markPopupShown('gamePopUi', key);
    onDone();
  };
  showForm('uigameguidepop', gameID, onClose);
}

/**
 * Offers a card that doubles the score of the hand, if the room allows it. Otherwise, starts the search for other
 * players at once.
 */
async function offerDoubling(desk: Table): Promise<void> {
  const { isPlaying, isCanju, isGuideIng } = hub.storyGuideHelper;
  // In some steps of the story for new players, the server has already seated the player, so there is no search.
  const isSeated = isPlaying && !isCanju;
  if (isSeated) return;

  // The card can't be used in the story, against a streamer, or in rooms for other currencies than coins.
  const isHuntingStreamer = !!globalData.entergame?.anchorId;
  if (isGuideIng || isHuntingStreamer || !usesCoins()) {
    startGame();
    return;
  }

  await hub.doubleCardHelper.canshowDoubleCard((isAllowed) => {
    // On a slow connection, the player may be back in the hall when the response arrives.
    if (!desk.isValid) return;

    if (isAllowed) askWhetherToDouble();
    else startGame();
  });
}

/** Opens the window for the card. It starts the search for other players when the player has chosen. */
function askWhetherToDouble(): void {
  showAndSetUp('uigameDoubleStart', (form) => {
    form.setData(globalData.goldSiteID);
    // The start button also shows how many hands are left until the red envelope. The activities were loaded before this
    // window, so request them again.
    hub.uiManager.get_loaded_ui('UiGameMain')?.showActivities();
  });
}

/** Starts the search for other players. */
export function startGame(): void {
  void hub.deskManager.matchGame(globalData.entergame!);
  hub.uiManager.getUiFrm('UiGameMain', (form) => form.on_init());
}

/** Called when all players for the desk have been found. */
export function onMatched(): void {
  if (globalData.matchID <= 0) showForm('uigameConsumeTip');
  hub.uiManager.get_loaded_ui('UiGameMain')?.setBtnMeunVisible(true);
}

/** How long the message about a closed desk is shown before the search for a new one begins, in seconds. */
const SECONDS_TO_STAY = 4;

/** Handles `deskClosed`: a player has left after the hand, so the remaining players look for a new desk. */
export function desk_destroy({ gameDesk }: { gameDesk: Component }, { desk_id }: { desk_id: number }): void {
  const { deskStateType, deskID, matchID } = globalData;
  const isThisDesk = desk_id === deskID;
  const isHandOver = deskStateType === DeskState.over;
  // In tournaments, the server moves players from table to table, so they don't look for a new desk.
  const isTournament = matchID > 0;
  if (!isThisDesk || !isHandOver || isTournament) return;

  globalData.storeDeskState(DeskState.gone);

  // Runs when the player closes the message or, if they don't, after a few seconds.
  const findNewDesk = () => {
    gameDesk.unschedule(findNewDesk);
    hub.uiManager.HideFrm('UiHallTip');
    hub.deskManager.goldAgainPlayGame(globalData.goldSiteID);
  };

  gameDesk.scheduleOnce(findNewDesk, SECONDS_TO_STAY);
  hideWindows('uiGamediss', 'uigameBigHu', 'UiPokerDiss');
  showQuestion({ message: '有玩家退出，现在为您重新匹配', ok: '确定' }, findNewDesk);
}
