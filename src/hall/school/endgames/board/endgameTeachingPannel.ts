/*
 * Shows a level's hand on a board and lets a streamer pick tiles from a palette to explain it. The
 * palette is built once, when the form is created; each level then goes through `reload`, which
 * reads the data selected in the endgame manager, so that selection has to come first. The picked
 * tiles live in `pickedValues` only, and `showPicked` is the one place that changes them and
 * redraws their row. Moving to the next level selects its data and reloads the same form.
 */
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { withWaitingOverlay } from '../../../../core/tools/withWaitingOverlay.ts';
import type { Node } from '../../../../engine/Node.ts';
import { Sprite } from '../../../../engine/widgets/Sprite.ts';
import { hub } from '../../../../hub.ts';
import { AudioName } from '../../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../../ui/forms/UiFrmBase.ts';
import { group, image, screen, text } from '../../../../ui/kit/elements/basic.ts';
import { backBtn, btn } from '../../../../ui/kit/elements/buttons.ts';
import { tabs } from '../../../../ui/kit/elements/inputs.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout, numberedKids } from '../../../../ui/kit/elements/rows.ts';
import { screenName, screenTop } from '../../../../ui/kit/elements/screenTop.ts';
import { darkPanel } from '../../../../ui/kit/elements/surfaces.ts';
import { buildNode } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { fieldPicture } from '../../../../ui/kit/skins/field.ts';
import { nightBackground } from '../../../widgets/nightBackground.ts';
import { pai2d, showPai2d } from '../pai2d.ts';
import { PAGES } from '../palette.ts';
import { TILES_PER_ROW } from './handRows.ts';
import { handPaiLayer } from './teachingHandPaiLayer.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    endgameTeachingPannel: endgameTeachingPannel;
  }
}

/**
 * Declares the event that the back button sends, which carries no arguments.
 */
declare module '../../../../core/events/Events.ts' {
  interface Events {
    ENDGAME_MOVE_SELECT_MISSION: [];
  }
}

const SMALL_WIDTH = 58;
const qiPai_item = pai2d(SMALL_WIDTH);
const PALETTE_TILE_WIDTH = 84;
/**
 * With tiles 84 wide, this leaves a gap of 10 between them.
 */
const PALETTE_TILE_STEP = 94;
/** How much higher the teaching board shows a hand with two rows, because it reaches further down. */
const TWO_ROWS_RISE = 30;
const FIELD_AREA = { at: [0, 116], size: [1000, 326] } as const;

const layout = screen({
  ground: nightBackground('art://hall-night'),
  field: image(fieldPicture('sea'), FIELD_AREA),
  'noHand@Label': text('这一关还没有牌，可以在关卡设置里编辑', { at: FIELD_AREA.at, color: INK.cream, opacity: 150 }),
  'handPaiLayer@teachingHandPaiLayer': handPaiLayer({ at: FIELD_AREA.at, size: [1000, 380] }),
  'top@': screenTop({
    'backBtn@': backBtn({ at: [-590, -40], edge: { left: 20 } }),
    'levelNum@Label': screenName('', { at: [-490, -40] }),
    'code@': darkPanel(
      { at: [500, -40], size: [270, 48], edge: { right: 24 }, radius: 14 },
      { 'exchange@Label': text('', { fontSize: 22, weight: 700, color: INK.cream }) },
    ),
  }),
  picking: darkPanel(
    { at: [0, -210], size: [1232, 264], edge: { bottom: 16 }, radius: 22 },
    {
      'ToggleGroup@ToggleContainer': tabs(
        PAGES.map(({ name }) => name),
        { at: [-552, 0], tab: [92, 52], gap: 8, upright: true },
      ),
      'hint@Label': text('点下面的牌，摆出要讲解的牌', { at: [-44, 76], color: INK.cream, opacity: 215 }),
      'qiPaiLayout@': autoLayout({ at: [-44, 76], layout: { spacingX: 5, room: 875 } }, {}),
      'paiArr@': numberedKids(PAGES.length, () => group({}, {}), { at: [-44, -48] }),
      'nextBtn@': btn('下一关', { at: [508, 46], size: [176, 76] }),
      'cancelBtn@': btn('收牌', { at: [508, -52], size: [176, 64], color: 'jade' }),
    },
  ),
});

/** Board on which a streamer explains the hand of a level. Nothing done here changes the stored level. */
@window('hall_endgame://endgameTeachingPannel', layout)
export class endgameTeachingPannel extends formOf(layout) {
  private levelNumber = 0;
  private pickedValues: number[] = [];

  override init(node: Node): void {
    super.init(node);
    // `paiArr` was laid out with one child for each entry of `PAGES`, so the index fits both.
    for (const [page, { values }] of PAGES.entries()) this.buildPage(this.paiArr.children[page]!, values);
    // Covers taps on the tabs. `reload` chooses the first tab silently and therefore has to call
    // `showPage` itself.
    this.ToggleGroup.chosen.on((_, page) => this.showPage(page));

    UIEventListener.Get(this.cancelBtn).Click(() => this.showPicked([]));
    UIEventListener.Get(this.nextBtn).Click(() => void this.openNext());
    UIEventListener.withSharedCooldown(this.backBtn).Click(() => {
      eventMananger.sendEvent('ENDGAME_MOVE_SELECT_MISSION');
      this.hide();
    }, AudioName.btnclose);
  }

  private buildPage(page: Node, values: readonly number[]): void {
    // Centres the row on the page. Nine tiles begin at -4 * 94 = -376 and end at 376; a single
    // tile sits at 0.
    const firstX = (-(values.length - 1) / 2) * PALETTE_TILE_STEP;
    for (const [index, value] of values.entries()) {
      const tileLayout = pai2d(PALETTE_TILE_WIDTH, { at: [firstX + index * PALETTE_TILE_STEP, 0] });
      const tile = buildNode(tileLayout, `${value}`, page);
      showPai2d(tile, value);
      UIEventListener.forQuickTaps(tile).Click(() => this.togglePicked(value), AudioName.pai_select);
    }
  }

  /** `levelNumber` is the number of the level selected with `setLevelPokerData`. */
  override reload(levelNumber: number): void {
    this.levelNumber = levelNumber;
    this.levelNum.text = `第${levelNumber}关`;
    hub.endgameManager.selectMissionID = levelNumber;

    // A list that hasn't been loaded counts as empty, so the button is grey then too.
    const levelCount = hub.endgameManager.canjuIdxArr?.length ?? 0;
    const isLastLevel = levelNumber >= levelCount;
    // Grey is only a matter of looks. Whether there is a next level is decided by the result of
    // `setLevelPokerData` in `openNext`.
    this.nextBtn.component(Sprite)!.grey = isLastLevel;

    // The link between the account and a streamer's code may have ended while the level was open.
    const { exchange_code = '' } = globalData.currExchangeData ?? {};
    this.code.active = !!exchange_code;
    this.exchange.text = `主播码 ${exchange_code}`;

    this.showHand();
    this.showPicked([]);
    this.ToggleGroup.chooseSilently(0);
    this.showPage(0);
  }

  private showHand(): void {
    // Missing level data counts as a hand without tiles, which shows the note instead.
    const tileCount = hub.endgameManager.getLevelPokerData()?.endgameData.myPoker.length ?? 0;
    this.noHand.node.active = tileCount === 0;
    // A hand that needs a second row moves up from 116 to 146.
    const rise = tileCount > TILES_PER_ROW ? TWO_ROWS_RISE : 0;
    this.handPaiLayer.node.y = FIELD_AREA.at[1] + rise;
    this.handPaiLayer.showHandPai();
  }

  private async openNext(): Promise<void> {
    // Taken before the wait, so that it can tell afterwards whether the form is still in the same
    // opening.
    const isCurrent = this.trackOpening();
    const nextNumber = this.levelNumber + 1;
    // The numbers of levels start at 1, their positions in the list at 0.
    const nextPosition = nextNumber - 1;
    const isSelected = await withWaitingOverlay(hub.endgameManager.setLevelPokerData(nextPosition));
    // If the level can't be selected, or the form was closed or opened anew meanwhile, the board
    // is left as it is.
    if (isSelected && isCurrent()) this.reload(nextNumber);
  }

  private showPage(page: number): void {
    // Exactly the page with this index stays visible.
    for (const [index, node] of this.paiArr.children.entries()) node.active = index === page;
  }

  /** Picks a tile value, or removes it if it is already picked. */
  private togglePicked(value: number): void {
    const isPicked = this.pickedValues.includes(value);
    // Both branches create a new array. With 3 and 5 picked, tapping 3 leaves 5, and tapping 7
    // gives 3, 5, 7 in the order of picking. A value can't occur twice.
    const pickedValues = isPicked
      ? this.pickedValues.filter((other) => other !== value)
      : [...this.pickedValues, value];
    this.showPicked(pickedValues);
  }

  /**
   * Replaces the whole selection; an empty array clears the row and brings the hint back.
   */
  private showPicked(pickedValues: number[]): void {
    this.pickedValues = pickedValues;
    this.hint.node.active = !pickedValues.length;
    repeat(this.qiPaiLayout, qiPai_item, pickedValues, (tile, value) => {
      showPai2d(tile, value);
      // Tapping a tile in the row removes it, since its value is picked by definition. The
      // listener is set on each redraw because it holds the value shown at that position.
      UIEventListener.forQuickTaps(tile).Click(() => this.togglePicked(value), AudioName.pai_click);
    });
  }
}
