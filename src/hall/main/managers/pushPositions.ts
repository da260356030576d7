import { DeskState } from '../../../core/state/DeskState.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { hub } from '../../../hub.ts';
import type { WindowName } from '../../../ui/forms/Forms.ts';

/** Places where the operator can show recommendations, by their number on the operator's platform. */
export const PushScence = {
  ALL: 0,
  HALL: 1,
  CHOOSEROOM: 2,
  SHOP: 3,
  GAME_BEFORE: 4,
  GAME_PLAY: 5,
  GAME_OVER: 6,
} as const;

const RESULT_FORMS = ['uiGamediss', 'uimaipaimjDiss', 'uigamexskwxdiss', 'uiGamedbxldiss', 'uiGamesexzdiss'] as const;

const isVisible = (name: WindowName) => hub.uiManager.getUIVisible(name);
/** Returns whether the player is at a table whose desk is in one of these states. */
const isAtTable = (...states: DeskState[]) =>
  hub.scenceManager.isInGamesceen() && states.includes(globalData.deskStateType);

/** For each place where recommendations can be shown, returns whether the player is there now. */
export const POSITIONS: ReadonlyMap<number, () => boolean> = new Map([
  [PushScence.ALL, () => true],
  [PushScence.HALL, () => isVisible('UiHallMain')],
  [PushScence.CHOOSEROOM, () => isVisible('UiGoldMain')],
  [PushScence.SHOP, () => isVisible('uiShoppingMallEx')],
  [PushScence.GAME_BEFORE, () => isAtTable(DeskState.searching, DeskState.none, DeskState.waiting)],
  [PushScence.GAME_PLAY, () => isAtTable(DeskState.playing)],
  [PushScence.GAME_OVER, () => isAtTable(DeskState.over) && RESULT_FORMS.some(isVisible)],
]);
