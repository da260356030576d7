/*
 * Registers the windows that this game uses in place of the shared ones, each under the name by
 * which `table.ts` opens it or lists it as a replacement. Most of them only combine a shared
 * layout with a shared class or factory. The exceptions are the panel for the turned-up tile,
 * which moves aside for a wild tile, and the result window, which takes its score details from
 * `gyzjData`.
 */
import { tableData } from '../../core/state/openTable.ts';
import { Widget } from '../../engine/widgets/Widget.ts';
import { mjDataBase } from '../../table/client/mjDataBase.ts';
import { type HandResult, handResult, handResultLayout } from '../../table/families/handResult.ts';
import { BUTTONS, type OperPanel, operLayout, operPanel, selectTile } from '../../table/families/operPanel.ts';
import { type ReadyList, readyLayout, readyList } from '../../table/families/readyList.ts';
import { choiceLayout, type TimedChoice, timedChoice } from '../../table/families/timedChoice.ts';
import { CORNER, WildPanel, wildPanelLayout } from '../../table/families/wildPanel.ts';
import { pointsLayout, uigamescore } from '../../table/friends/uigamescore.ts';
import { tipLayout, uigameOperTips } from '../../table/overlays/uigameOperTips.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { mainLayout } from '../../table/screens/mainLayout.ts';
import { UiGameMain } from '../../table/screens/UiGameMain.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { handWords } from '../hunancs/handWords.ts';
import './ChickenCount.ts';
import './Hen.ts';
import type { gyzjData } from './table.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigyzjjiapiao: TimedChoice;
    uigamegyzjoper: OperPanel;
    uigameFanjitip_gyzj: WildPanel;
    UiGameMainGyzj: UiGameMain;
    uigameOperTips_gyzj: uigameOperTips;
    uigamescoregymj: uigamescore;
    uiGametinggyzj: ReadyList;
    uigameresultgyzj: HandResult;
  }
}

// The choices must stay in the same order as `RAISE_TEXTS` in `table.ts`, which is indexed by the
// raise: a raise of 2 gets the badge 卖二.
window(
  'ui_gyzj://uigyzjjiapiao',
  choiceLayout(['不卖', '卖一', '卖二', '卖三', '卖四']),
)(timedChoice({ question: '请选择是否估卖...', waitingText: '请等待其他玩家选择估卖...' }));

const { OPT_BAOTING, FENGTOU_GANG_ZFB, FENGTOU_GANG_DNXB } = Opt_Enum_MJ;
const DECLARE_BUTTON = { codes: [OPT_BAOTING], art: 'bao', selectionFor: selectTile('请选择出牌完成报听') };
/**
 * A copy with its own list of codes, so that the shared kong button stays unchanged for other
 * games.
 */
const KONG_BUTTON = { ...BUTTONS.gang, codes: [...BUTTONS.gang.codes, FENGTOU_GANG_ZFB, FENGTOU_GANG_DNXB] };
const panel = {
  buttons: [BUTTONS.pass, BUTTONS.hu, DECLARE_BUTTON, BUTTONS.chi, BUTTONS.peng, KONG_BUTTON],
  asksBeforePassing: true,
  canAlwaysClose: true,
  playsSoundEachTurn: true,
};
window('ui_gyzj://uigamegyzjoper', operLayout)(operPanel(panel));

/** Where the chicken (bonus tile) is shown if the room has a wild tile, which is already in the corner. */
const BESIDE_WILD_TILE = { left: 74, top: 69 };

window(
  'ui_gyzj://uigameFanjitip_gyzj',
  wildPanelLayout,
)(
  class extends WildPanel {
    protected override readonly keepsTurnedTiles = true;

    protected override markOf() {
      return 'ji' as const;
    }

    protected override markOfTurned() {
      return 'pi' as const;
    }

    /**
     * Assigns a position in both cases, so a panel that is used again doesn't keep the place from
     * a hand with a different rule.
     */
    override reload(): void {
      const hasWildTile = tableData(mjDataBase).board.wild.length > 0;
      Object.assign(this.rest.component(Widget)!, hasWildTile ? BESIDE_WILD_TILE : CORNER);
    }
  },
);

window('ui_gyzj://UiGameMainGyzj', mainLayout)(class extends UiGameMain {});
window('ui_gyzj://uigameOperTips_gyzj', tipLayout)(class extends uigameOperTips {});
window('ui_gyzj://uigamescoregymj', pointsLayout)(class extends uigamescore {});
window('ui_gyzj://uiGametinggyzj', readyLayout)(readyList({}));
/**
 * The details are empty until `CHICKEN_RESULT` has stored the score parts, and parts worth 0 are
 * left out. For example, 250 hundredths for the first part become 2.5 and are listed as 胡分+2.5.
 */
const wordsOf = (data: gyzjData, site: Seat) => handWords(data, site, data.scorePartTexts(site));
window('ui_gyzj://uigameresultgyzj', handResultLayout)(handResult({ wordsOf }));
