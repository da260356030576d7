/*
 * Sets up the table's windows and the code behind them purely as side effects of being imported;
 * it exports nothing. The `registerForms` calls group window names under an asset bundle and give
 * each window its layer and mask. The `bundle` calls then name bundles, or single paths inside
 * them, mostly together with a function that imports the matching module later.
 */
import { bundle } from '../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../ui/forms/UI_CONFIG.ts';

/** Most windows of the table open on this layer or slightly above it. */
const { table } = LAYER;

// Layers are relative to `table`, so a window at `table + 5` lies above one at `table + 2`, and
// the order stays the same if the table's own layer moves. Entries that leave out `layer` or
// `showMask`, such as `UiGameSetting`, depend on the defaults of `registerForms`.
registerForms('ui_game_base', {
  UiGameMain: { layer: table + 1, showMask: false },
  UiGameUser: { layer: table, showMask: false },
  UiGameOper: { layer: table + 3, showMask: false },
  uiGameting: { layer: table + 2, showMask: false },
  UiGameWipes: { layer: table + 2, showMask: false },
  uiGamegoldflytip: { layer: table + 2, showMask: false },
  uiGameGoldFlyAni: { layer: table + 4, showMask: false },
  uigameConsumeTip: { layer: table + 4, showMask: false },
  uigamesharedesk: { layer: table + 4, showMask: false },
  uigameStartAction: { layer: table + 4, showMask: false },
  uigamegoldscore: { layer: table + 4, showMask: false },
  uigameDoubleStart: { layer: table + 3, showMask: false },
  uigameDoubleStartBuyTip: { layer: LAYER.question },
  uigameDoubleunlockTips: { layer: LAYER.dialog },
  uiGamerain_windy: { layer: table + 2, showMask: false },
  uiGameUserCharm: { layer: table + 4, showMask: false },
  uigameOperTips: { layer: table + 3, showMask: false },
  uiGametips: { layer: table + 5, showMask: false },
  uigameLaizi: { layer: table + 1, showMask: false },
  uiGameAssistantTip: { layer: table + 4, showMask: false },
  UiGameLazhuang: { layer: table + 3, showMask: false },
  uigamezhuangselect: { layer: table + 3, showMask: false },
  uigameShowAiPai: { layer: table + 4, showMask: false },
  uihalllive: { layer: table + 5, showMask: false },
  Mjchat: { layer: table + 5, showMask: false },
  uibfPause: { layer: table + 5, showMask: false },
  uigameuserinfoSimple: { layer: table + 5, showMask: false },
  uiGamediss: { isResult: true },
  UiGameResult: { layer: LAYER.dialog },
  UiGameSetting: {},
  UiGameUserInfo: {},
  uiGameGoldReady: { layer: table + 2, showMask: false },
  uigameHitFly: { layer: table + 5, showMask: false },
  uiGameGoldRecord: {},
  uigameProfit: {},
  uigameBaoPeiUseTip: { layer: LAYER.dialog },
  uigameBaoPeiCardBuyTip: { layer: LAYER.question },
  uigamejackpot: { layer: table, showMask: false },
  uigameBigHu: { isResult: true },
  UiActGameHongbao: { layer: LAYER.popup },
  uiGameCameraShow: { layer: table + 4, showMask: false },
});

// A release doesn't contain this test tool.
if (import.meta.env?.MODE !== 'production') {
  // Where `import.meta.env` doesn't exist, `?.` yields undefined, which differs from 'production',
  // so the tool is registered there too.
  registerForms('ui_game_base', { SimpleGM: { layer: table + 5, showMask: false } });
  // The import has to stay inside the condition, so that a bundler that knows the mode can drop
  // the module along with the window.
  bundle('ui_game_base://SimpleGM', () => import('./overlays/SimpleGM.ts'));
}

/** Windows of friend rooms. Some of them are also used in tournaments and replays. */
registerForms('ui_bf_table', {
  uiGameIndesk: { layer: table + 2, showMask: false },
  uibfRoomInfo: { layer: table + 3, showMask: false },
  uigamescore: { layer: table + 4, showMask: false },
  uibfgpsinfo: { layer: LAYER.window, showMask: false },
  uiBfdismiss: { layer: LAYER.popup, showMask: false },
  uibfgamerecord: {},
  uibfresult: { showMask: false },
});

// The imports are wrapped in functions because a bare `import()` would start loading as soon as
// this file runs.
bundle('ui_bf_table', () => import('./friends/windows.ts'));
bundle('ui_game_base', () => import('./screens/windows.ts'));
bundle('game');
// The part after `://` narrows the link to one path, which lets three separate modules serve
// `ab_effect`.
bundle('ab_effect://desk_model', () => import('./desk/deskModels.ts'));
bundle('ab_effect://hupai_particle', () => import('./shows/winEffects.ts'));
bundle('ab_effect://spine/caozuo', () => import('./shows/callFigures.ts'));
