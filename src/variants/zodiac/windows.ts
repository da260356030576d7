import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import { anotherDeskLayout, uiGamexuezuserflg } from '../../table/blood/uiGamexuezuserflg.ts';
import type { ReadyOption } from '../../table/client/mjDataBase.ts';
import type { Option } from '../../table/client/offer.ts';
import { type FallingWords, fallingWords, wordsLayout } from '../../table/families/FallingWords.ts';
import { type HandResult, handResult, handResultLayout } from '../../table/families/handResult.ts';
import {
  BUTTONS,
  firstOption,
  type OperButton,
  type OperPanel,
  operLayout,
  operPanel,
} from '../../table/families/operPanel.ts';
import { type ReadyList, readyLayout, readyList } from '../../table/families/readyList.ts';
import { settlementLayout } from '../../table/screens/settlementLayout.ts';
import { uiGamediss } from '../../table/screens/uiGamediss.ts';
import { scoreLayout } from '../../table/screens/uigamegoldscore.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { Advice, adviceLayout, longAdviceLayout } from './Advice.ts';
import { CardChoice, cardLayout, TileChoice } from './CardChoice.ts';
import { CODE, isFlower, TABLE_KEYS, WIN_CODES } from './codes.ts';
import { Payments } from './Payments.ts';
import { SideButtons, sideLayout } from './SideButtons.ts';
import { StageTitle } from './StageTitle.ts';
import { chartLayout, StarChart } from './StarChart.ts';
import { reachesCap, zodiacData } from './zodiacData.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigame12xzAngerSelect: CardChoice;
    uigamedbxlTMSelect: TileChoice;
    uigame12xzStarSign: StarChart;
    uigame12xzBtns: SideButtons;
    uigame12xzTuiJian: Advice;
    uigame12xzJssk: FallingWords;
    uigame12xzJrjd: StageTitle;
    uiGame12xzOper: OperPanel;
    uiGameSexzOper: OperPanel;
    uigame12xzting: ReadyList;
    uigame12xzHuType: Payments;
    uigamesexzTuiJian: Advice;
    uigamedbxlJrjd: StageTitle;
    UiGame12xzResult: HandResult;
    UiGamedbxlResult: HandResult;
    UiGamesexzResult: HandResult;
    uiGame12xzdiss: uiGamediss;
    uiGamedbxldiss: uiGamediss;
    uiGamesexzdiss: uiGamediss;
    uiGame12xzuserflg: uiGamexuezuserflg;
    uiGamedbxluserflg: uiGamexuezuserflg;
    uiGamesexzuserflg: uiGamexuezuserflg;
  }
}

const STAGE_ARTS = ['yitongtianxia', 'erlongtengfei', 'sanjiandingtianshan', 'sihaishengping', 'wuyuedizun'].map(
  (name) => `art://tiles/call-${name}`,
);
/** Size of lettering that replaces a round button. */
const LETTERING_SIZE = [190, 90] as const;

const isWinningFlip = (option: Option) => tableData(zodiacData).isWinningFlip(option);

/**
 * Returns the image with the name of the stage (a part of the hand's last phase). The first entry of the option is the
 * number of the stage.
 */
function stageLettering({ paiArr }: Option): string {
  const stage = paiArr[0]?.paiVal ?? 1;
  return STAGE_ARTS[stage - 1] ?? STAGE_ARTS[0]!;
}

const STAGE_BUTTON: OperButton = {
  codes: [CODE.FLIP_FIRST, CODE.FLIP_ON],
  art: { from: STAGE_ARTS, choose: stageLettering },
  size: LETTERING_SIZE,
  pickOption: firstOption,
};
const FLIP_BUTTON: OperButton = {
  codes: [CODE.FLIP, CODE.FLIP_FEW],
  art: { from: ['hu', 'fanpai'], choose: (option) => (isWinningFlip(option) ? 'hu' : 'fanpai') },
  pickOption: firstOption,
};
const ANGER_BUTTON: OperButton = {
  codes: [CODE.ANGER],
  art: 'art://tiles/call-nuqibaofa',
  size: LETTERING_SIZE,
  pickOption: firstOption,
};
/** Sets one flower aside. If there are several, the next one is offered afterwards. */
const ASIDE_BUTTON: OperButton = { codes: [CODE.FLOWER_BUTTON], art: 'buhua', pickOption: firstOption };
/** Each option has its own button, so that the player sees which of the turned-over tiles wins. */
const HU_BUTTON: OperButton = {
  codes: WIN_CODES.filter((code) => code !== CODE.ANGER),
  art: 'hu',
  size: 114,
  hasButtonPerOption: true,
  pickOption: firstOption,
};
/** At other tables this code is a kong, but here it sets a flower aside. */
const KONG_BUTTON: OperButton = {
  ...BUTTONS.gang,
  codes: BUTTONS.gang.codes.filter((code) => code !== CODE.FLOWER_BUTTON),
};
const SEPARATE_KONG_BUTTONS: OperButton = { ...KONG_BUTTON, hasButtonPerOption: true };

/** Only players in friend rooms are asked to confirm that they pass up a win. */
const createPanel = (buttons: readonly OperButton[]) =>
  operPanel({
    buttons,
    get asksBeforePassing() {
      return globalData.isAmongFriends();
    },
  });

window(
  'ui_zodiac://uiGame12xzOper',
  operLayout,
)(
  createPanel([
    BUTTONS.pass,
    SEPARATE_KONG_BUTTONS,
    BUTTONS.peng,
    ASIDE_BUTTON,
    STAGE_BUTTON,
    FLIP_BUTTON,
    ANGER_BUTTON,
    HU_BUTTON,
  ]),
);
window(
  'ui_zodiac://uiGameSexzOper',
  operLayout,
)(createPanel([BUTTONS.pass, KONG_BUTTON, BUTTONS.peng, ASIDE_BUTTON, STAGE_BUTTON, FLIP_BUTTON, HU_BUTTON]));

type Waiting = ReadyOption['paiArr'];

/**
 * Sorts the tiles that a ready hand waits for: the most valuable ones come first. All flowers are listed as a single
 * tile before all others.
 */
function sortByValue(tiles: Waiting): Waiting {
  const flowers = tiles.filter(({ paiVal }) => isFlower(paiVal));
  const others = tiles.filter(({ paiVal }) => !isFlower(paiVal));
  others.sort((a, b) => b.paiBeiShu - a.paiBeiShu || a.paiVal - b.paiVal);

  const [firstFlower] = flowers;
  if (!firstFlower) return others;

  const flowersLeft = flowers.reduce((sum, flower) => sum + flower.leavenum, 0);

  return [{ ...firstFlower, leavenum: flowersLeft }, ...others];
}

window(
  'ui_zodiac://uigame12xzting',
  readyLayout,
)(readyList({ sortTiles: sortByValue, isHighestValue: reachesCap, isShownAside: isFlower }));

window('ui_zodiac://uigame12xzAngerSelect', cardLayout)(CardChoice);
window('ui_zodiac://uigamedbxlTMSelect', cardLayout)(TileChoice);
window('ui_zodiac://uigame12xzHuType', scoreLayout)(Payments);
window('ui_zodiac://uigame12xzBtns', sideLayout)(SideButtons);
window('ui_zodiac://uigame12xzTuiJian', adviceLayout)(Advice);
window('ui_zodiac://uigamesexzTuiJian', longAdviceLayout)(class extends Advice {});
window('ui_zodiac://uigame12xzStarSign', chartLayout)(StarChart);
window('ui_zodiac://uigame12xzJssk', wordsLayout)(fallingWords('决胜时刻'));

const ResultWindow = handResult({ wordsOf: (data, site) => data.resultWords(site), highlightsWinners: true });

// The common windows, registered under the names of these tables.
for (const game of TABLE_KEYS) {
  window(`ui_zodiac://UiGame${game}Result`, handResultLayout)(class extends ResultWindow {});
  window(`ui_zodiac://uiGame${game}diss`, settlementLayout)(class extends uiGamediss {});
  window(`ui_zodiac://uiGame${game}userflg`, anotherDeskLayout)(class extends uiGamexuezuserflg {});
}
for (const name of ['uigame12xzJrjd', 'uigamedbxlJrjd'])
  window(`ui_zodiac://${name}`, wordsLayout)(class extends StageTitle {});
