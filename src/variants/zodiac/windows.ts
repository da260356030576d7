import { globalData } from '../../core/state/GlobalData.ts';
import { anotherDeskLayout, uiGamexuezuserflg } from '../../table/blood/uiGamexuezuserflg.ts';
import type { ReadyOption } from '../../table/client/mjDataBase.ts';
import type { Option } from '../../table/client/offer.ts';
import { type FallingWords, fallingWords, wordsLayout } from '../../table/families/FallingWords.ts';
import { handResult, handResultLayout } from '../../table/families/handResult.ts';
import { first, GANG, type OperButton, operLayout, operPanel, PASS, PENG } from '../../table/families/operPanel.ts';
import { readyLayout, readyList } from '../../table/families/readyList.ts';
import { settlementLayout } from '../../table/screens/settlementLayout.ts';
import { uiGamediss } from '../../table/screens/uiGamediss.ts';
import { scoreLayout } from '../../table/screens/uigamegoldscore.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { Advice, adviceLayout, severalLayout } from './Advice.ts';
import { CardChoice, cardLayout, TileChoice } from './CardChoice.ts';
import { CODE, isFlower, TABLES, WINS } from './codes.ts';
import { Payments } from './Payments.ts';
import { SideButtons, sideLayout } from './SideButtons.ts';
import { StageTitle } from './StageTitle.ts';
import { chartLayout, StarChart } from './StarChart.ts';
import { isMost, type zodiacData } from './zodiacData.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigame12xzAngerSelect: CardChoice;
    uigamedbxlTMSelect: TileChoice;
    uigame12xzStarSign: StarChart;
    uigame12xzBtns: SideButtons;
    uigame12xzTuiJian: Advice;
    uigame12xzJssk: FallingWords;
    uigame12xzJrjd: StageTitle;
  }
}

const STAGES = ['yitongtianxia', 'erlongtengfei', 'sanjiandingtianshan', 'sihaishengping', 'wuyuedizun'];
/** Size of lettering that replaces a round button. */
const LETTERING_SIZE = [190, 90] as const;

const isWin = (option: Option) => (globalData.gameData as zodiacData).isWinningFlip(option);

const STAGE: OperButton = {
  codes: [CODE.FLIP_FIRST, CODE.FLIP_ON],
  art: ({ paiArr }) => `art://tiles/call-${STAGES[(paiArr[0]?.paiVal ?? 1) - 1] ?? STAGES[0]}`,
  size: LETTERING_SIZE,
  pick: first,
};
const FLIP: OperButton = {
  codes: [CODE.FLIP, CODE.FLIP_FEW],
  art: (option) => (isWin(option) ? 'hu' : 'fanpai'),
  pick: first,
};
const ANGER: OperButton = { codes: [CODE.ANGER], art: 'art://tiles/call-nuqibaofa', size: LETTERING_SIZE, pick: first };
/** Also used if there are several flowers: takes the first one, and the next one is offered afterwards. */
const FLOWER: OperButton = { codes: [CODE.FLOWER_BUTTON], art: 'buhua', pick: first };
/** Each option has its own button, so that the player sees which of the turned-over tiles wins. */
const HU: OperButton = {
  codes: WINS.filter((code) => code !== CODE.ANGER),
  art: 'hu',
  size: 114,
  isEach: true,
  pick: first,
};
/** At other tables this code is a kong, but here it sets a flower aside. */
const KONG: OperButton = { ...GANG, codes: GANG.codes.filter((code) => code !== CODE.FLOWER_BUTTON) };
const KONGS: OperButton = { ...KONG, isEach: true };

/** Only friends have to confirm that they pass on a win. */
const panel = (buttons: readonly OperButton[]) =>
  operPanel({
    buttons,
    get asksBeforePassing() {
      return globalData.isAmongFriends();
    },
  });

window('ui_zodiac://uiGame12xzOper', operLayout)(panel([PASS, KONGS, PENG, FLOWER, STAGE, FLIP, ANGER, HU]));
window('ui_zodiac://uiGameSexzOper', operLayout)(panel([PASS, KONG, PENG, FLOWER, STAGE, FLIP, HU]));

type Waiting = ReadyOption['paiArr'];

/** Puts the most valuable tiles first. All flowers are listed as a single tile, before the others. */
function sortByValue(tiles: Waiting): Waiting {
  const flowers = tiles.filter(({ paiVal }) => isFlower(paiVal));
  const others = tiles.filter(({ paiVal }) => !isFlower(paiVal));
  const leavenum = flowers.reduce((sum, flower) => sum + flower.leavenum, 0);
  return [
    ...flowers.slice(0, 1).map((flower) => ({ ...flower, leavenum })),
    ...others.sort((a, b) => b.paiBeiShu - a.paiBeiShu || a.paiVal - b.paiVal),
  ];
}

window('ui_zodiac://uigame12xzting', readyLayout)(readyList({ order: sortByValue, isMost, isBeside: isFlower }));

window('ui_zodiac://uigame12xzAngerSelect', cardLayout)(CardChoice);
window('ui_zodiac://uigamedbxlTMSelect', cardLayout)(TileChoice);
window('ui_zodiac://uigame12xzHuType', scoreLayout)(Payments);
window('ui_zodiac://uigame12xzBtns', sideLayout)(SideButtons);
window('ui_zodiac://uigame12xzTuiJian', adviceLayout)(Advice);
window('ui_zodiac://uigamesexzTuiJian', severalLayout)(class extends Advice {});
window('ui_zodiac://uigame12xzStarSign', chartLayout)(StarChart);
window('ui_zodiac://uigame12xzJssk', wordsLayout)(fallingWords('决胜时刻'));

const result = handResult({ lightsWinners: true });

// The common windows, registered under the names of these tables.
for (const game of TABLES) {
  window(`ui_zodiac://UiGame${game}Result`, handResultLayout)(class extends result {});
  window(`ui_zodiac://uiGame${game}diss`, settlementLayout)(class extends uiGamediss {});
  window(`ui_zodiac://uiGame${game}userflg`, anotherDeskLayout)(class extends uiGamexuezuserflg {});
}
for (const name of ['uigame12xzJrjd', 'uigamedbxlJrjd'])
  window(`ui_zodiac://${name}`, wordsLayout)(class extends StageTitle {});
