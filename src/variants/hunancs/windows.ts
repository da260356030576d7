/*
 * Registers the windows of one mahjong variant: timed questions, the panel of offers, tile
 * reveals, and the main table, score, ready-list and result windows. The registrations run as soon
 * as the module is imported. `window` takes an address and a layout, and the function it returns
 * takes the window's class, which comes from a shared factory or extends a shared base class. Only
 * the bird window adds behaviour of its own, by overriding `reveal` to decide what happens once
 * the tiles have been shown.
 */
import { globalData } from '../../core/state/GlobalData.ts';
import { tween } from '../../engine/tween.ts';
import { type HandResult, handResult, handResultLayout } from '../../table/families/handResult.ts';
import { BUTTONS, type OperPanel, operLayout, operPanel } from '../../table/families/operPanel.ts';
import { type ReadyList, readyLayout, readyList } from '../../table/families/readyList.ts';
import { type RevealOptions, revealLayout, type TileReveal, tileReveal } from '../../table/families/tileReveal.ts';
import { choiceLayout, type TimedChoice, timedChoice } from '../../table/families/timedChoice.ts';
import { pointsLayout, uigamescore } from '../../table/friends/uigamescore.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { mainLayout } from '../../table/screens/mainLayout.ts';
import { UiGameMain } from '../../table/screens/UiGameMain.ts';
import { UiGameUser } from '../../table/screens/UiGameUser.ts';
import { scoreLayout, uigamegoldscore } from '../../table/screens/uigamegoldscore.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { screen } from '../../ui/kit/elements/basic.ts';
import { handWords } from './handWords.ts';
import { messages } from './messages.ts';
import './Multiples.ts';

/**
 * Adds types only, by declaration merging, and has no effect at run time. Each key must be spelled
 * like the name after `://` in the matching `window` call below.
 */
declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uihunancsjiapiao: TimedChoice;
    uihunancshaidi: TimedChoice;
    uihunanfirsthu: TimedChoice;
    uihunancsgameoper: OperPanel;
    uihunancsgk: TileReveal;
    uihunancshdly: TileReveal;
    uihunancszhuoniao: TileReveal;
    uihunancsGameMain: UiGameMain;
    uiGamehunancsUser: UiGameUser;
    uihunancsgoldscore: uigamegoldscore;
    uihunancsscore: uigamescore;
    uiGametinghunancs: ReadyList;
    uihunancsGameResult: HandResult;
  }
}

// The position of an answer equals the number in its label: entry 0 is 不漂 and entry 3 is 漂3.
// Reordering the list would break that match.
window(
  'ui_hunancs://uihunancsjiapiao',
  choiceLayout(['不漂', '漂1', '漂2', '漂3']),
)(timedChoice({ question: '请选择是否加漂...', waitingText: '请等待其他玩家选择加漂...' }));
window(
  'ui_hunancs://uihunancshaidi',
  choiceLayout(['不要', '要']),
)(timedChoice({ question: '是否选择摸海底牌...', waitingText: '请等待其他玩家选择海底牌...' }));
// Winning here costs nothing, so it is the default if the player doesn't answer in time.
window(
  'ui_hunancs://uihunanfirsthu',
  choiceLayout(['过', '胡']),
)(timedChoice({ question: '是否起手胡？', waitingText: '请等待其他玩家起手胡...', defaultAnswer: 1 }));

const { OPENING_KONG, OPENING_ADDED_KONG, OPENING_CONCEALED_KONG } = messages;
/**
 * Three codes share one button. They are kept apart from the ordinary kong codes below, so that
 * both kinds can appear in the panel with different art.
 */
const OPENING_KONG_BUTTON = { codes: [OPENING_KONG, OPENING_ADDED_KONG, OPENING_CONCEALED_KONG], art: 'kaigang' };
const { OPT_MGANG, OPT_AGANG, OPT_BGANG } = Opt_Enum_MJ;
const KONG_BUTTON = { codes: [OPT_MGANG, OPT_AGANG, OPT_BGANG], art: 'bu' };
const panelOptions = {
  buttons: [BUTTONS.pass, BUTTONS.hu, OPENING_KONG_BUTTON, KONG_BUTTON, BUTTONS.peng, BUTTONS.chi],
  canAlwaysClose: true,
  sortsRuns: true,
};
window('ui_hunancs://uihunancsgameoper', operLayout)(operPanel(panelOptions));

const defineReveal = (name: string, options: RevealOptions) =>
  window(`ui_hunancs://${name}`, revealLayout)(tileReveal(options));

defineReveal('uihunancsgk', { interval: 0, lastTileSeconds: 0.6, staysOpen: true });
// The last tile is shown for longer, because the hand may end with it, and the window then closes.
defineReveal('uihunancshdly', { interval: 0, lastTileSeconds: 1.2, staysOpen: true });

/** Vertical position of the birds (bonus tiles) while they are turned over, and afterwards. */
const [REVEAL_Y, RESULT_Y] = [30, 74];

/**
 * In friend rooms, the birds (bonus tiles) stay until the player continues, except in replays. They shrink and move up,
 * so that they fit between the players' scores, which are shown next.
 */
window(
  'ui_hunancs://uihunancszhuoniao',
  revealLayout,
)(
  class extends tileReveal({
    tilesPerLine: 4,
    interval: 0.2,
    lastTileSeconds: 1.4,
    staysOpen: true,
    caption: (hits) => `中${hits}鸟`,
  }) {
    /**
     * Replaces what follows the base class's reveal: the window either stays open, shrunk and
     * without its caption, or hides at once.
     */
    override async reveal(tiles: Parameters<TileReveal['reveal']>[0]): Promise<void> {
      // An earlier reveal may have left the box at half size and at `RESULT_Y`, so both are reset
      // before any tile is shown.
      this.box.setPosition(0, REVEAL_Y).setScale(1);
      await super.reveal(tiles);
      this.caption.text = '';
      const staysOpen = globalData.isAmongFriends() && !globalData.IsReplaying;
      // The tween isn't awaited, so `reveal` resolves while the box is still moving during these
      // 0.2 seconds.
      if (staysOpen) tween(this.box).to(0.2, { scale: 0.5, y: RESULT_Y }).start();
      else this.hide();
    }
  },
);

// The empty subclasses here and below give each window a class of its own, while all behaviour
// stays in the shared base class.
window('ui_hunancs://uihunancsGameMain', mainLayout)(class extends UiGameMain {});
window('ui_hunancs://uiGamehunancsUser', screen({}))(class extends UiGameUser {});
window('ui_hunancs://uihunancsgoldscore', scoreLayout)(class extends uigamegoldscore {});
window('ui_hunancs://uihunancsscore', pointsLayout)(class extends uigamescore {});
window('ui_hunancs://uiGametinghunancs', readyLayout)(readyList({}));
window('ui_hunancs://uihunancsGameResult', handResultLayout)(handResult({ wordsOf: handWords }));
