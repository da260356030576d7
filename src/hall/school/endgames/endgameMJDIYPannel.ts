/*
 * Lets a streamer compose a level's hand by tapping palette tiles, and stores it through the
 * endgame manager. Opening the form clears the previous level and loads the new one, and `record`
 * stays null until that succeeds, which blocks adding and saving. Changes to the hand go through
 * `showHand`, which replaces the array and redraws the row. The hand keeps the order in which it
 * was tapped; it is sorted only for saving and for finding unsaved changes.
 */
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { askToConfirm } from '../../../net/questions.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, heading, image, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { changingTitle, dialog } from '../../../ui/kit/elements/dialog.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { autoLayout, numberedKids } from '../../../ui/kit/elements/rows.ts';
import { tray } from '../../../ui/kit/elements/surfaces.ts';
import { buildNode, fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { listRow } from '../../../ui/kit/skins/panels.ts';
import { type MarkedTile, refusalOf, sortedHand } from './editedHand.ts';
import { type endgameData, MARKERS, markedTiles, NO_MARKER } from './levels/endgameData.ts';
import { pai2d, showPai2d } from './pai2d.ts';
import { PAGES } from './palette.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    endgameMJDIYPannel: endgameMJDIYPannel;
  }
}

/**
 * The event carries `record.idx`, the index on the puzzle service, not the level number that
 * players see.
 */
declare module '../../../core/events/Events.ts' {
  interface Events {
    SAVE_EGMJDIY: [index: number];
  }
}

const HEIGHT = 636;
/**
 * A hand of 14 tiles, the limit in `refusalOf`, takes 14 × 66 + 13 × 8 = 1028 and so fits the
 * row's width of 1060.
 */
const pai_item = pai2d(66);
/** Distance between the centers of two tiles in the palette from which the streamer chooses. */
const TILE_STEP = { x: 66, y: 87 };
/** Value of the sample tile on the buttons that select a marker. Each button shows its marker on this tile. */
const SAMPLE_TILE = 7;

const markerButton = group(
  { size: [80, 104] },
  { 'frame@': image(listRow('chosen'), { size: [80, 104], hidden: true }), 'tile@': pai2d(62) },
);

/**
 * Names with an `@` become the fields that the class uses, such as `flgRoot`, so renaming one here
 * also affects the code below.
 */
const layout = dialog(
  { size: [1152, HEIGHT], title: '', staysOpen: true },
  {
    'levelNum@Label': changingTitle(HEIGHT),
    hand: tray(
      { at: [0, 172], size: [1080, 108] },
      {
        'hint@Label': text('点下面的牌，摆出这一关的手牌', { color: INK.faded }),
        'selectpai_root@': autoLayout({ size: [1060, 92], layout: { spacingX: 8, fit: false } }, {}),
      },
    ),
    'allpai_root@': group({ at: [-232, -88] }, {}),
    marks: group(
      { at: [322, 0] },
      {
        heading: heading('标记', { at: [-170, 72], anchor: [0, 0.5] }),
        tip: text('选中标记后，新摆的牌会带上它', {
          at: [-170, 28],
          anchor: [0, 0.5],
          fontSize: 20,
          color: INK.second,
        }),
        'flgRoot@': numberedKids(MARKERS.length, () => markerButton, { at: [-134, -56], step: [90, 0] }),
        'btnClearFlg@': btn('清除标记', { at: [96, -56], size: [150, 56], color: 'paper', fontSize: 24 }),
      },
    ),
    'btnSave@': btn('保存', { at: [322, -212], size: [300, 84] }),
    'btnClose@': closeBtn(),
  },
);

/** Editor in which a streamer composes the hand of one level. */
@window('hall_endgame://endgameMJDIYPannel', layout)
export class endgameMJDIYPannel extends formOf(layout) {
  /** The edited level. Null until it has loaded; nothing can be changed before that. */
  private record: endgameData | null = null;
  /**
   * Only used in texts. Requests and the event identify the level by the record.
   */
  private levelNumber = 0;
  private hand: MarkedTile[] = [];
  /** The marker (a colored corner) that newly added tiles get. */
  private marker = NO_MARKER;

  override init(node: Node): void {
    super.init(node);

    for (const [row, { values }] of PAGES.entries()) {
      for (const [column, value] of values.entries()) this.buildPaletteTile(value, row, column);
    }

    // `flgRoot` is built with one button per entry of `MARKERS`, in the same order. `choose`
    // relies on that too when it matches buttons to markers by index.
    for (const [index, option] of MARKERS.entries()) {
      const button = this.flgRoot.children[index]!;
      showPai2d(fieldsOf(button, markerButton).tile, SAMPLE_TILE, option);
      // A second tap on the selected marker deselects it.
      UIEventListener.forQuickTaps(button).Click(() => this.choose(this.marker === option ? NO_MARKER : option));
    }

    UIEventListener.Get(this.btnClearFlg).Click(() => this.clearMarkers());
    UIEventListener.Get(this.btnSave).Click(() => void this.save());
    UIEventListener.Get(this.btnClose).Click(() => void this.leave(), AudioName.btnclose);
  }

  /**
   * Centers the grid on its root: row 0, column 0 is at x = (0 - 4) × 66 = -264 and y = 1.5 × 87 =
   * 130.5, and row 3 is at y = -130.5. A shorter row still starts at the left edge.
   */
  private buildPaletteTile(value: number, row: number, column: number): void {
    // The palette has four rows with up to nine tiles.
    const [middleRow, middleColumn] = [1.5, 4];
    const x = (column - middleColumn) * TILE_STEP.x;
    const y = (middleRow - row) * TILE_STEP.y;
    const tile = buildNode(pai2d(60, { at: [x, y] }), `${value}`, this.allpai_root);

    showPai2d(tile, value);
    UIEventListener.forQuickTaps(tile).Click(() => this.addTile(value), AudioName.pai_select);
  }

  /** `idx` is the level's index on the puzzle service, `levelNumber` the number that players see. */
  override reload(idx: number, levelNumber: number): void {
    this.levelNumber = levelNumber;
    this.levelNum.text = `第${levelNumber}关`;
    // Has to happen before the request, or taps during loading would edit the new, empty hand
    // while `save` still wrote to the previous level.
    this.record = null;
    this.choose(NO_MARKER);
    this.showHand([]);
    void this.load(idx);
  }

  private async load(idx: number): Promise<void> {
    // Taken before the request and checked after it, so a late answer for an earlier opening can't
    // replace the level that is shown now.
    const isCurrent = this.trackOpening();
    const record = await withWaitingOverlay(hub.endgameManager.getIdxData(idx));
    if (!isCurrent()) return;

    this.record = record;
    if (record) {
      this.showHand(markedTiles(record));
      return;
    }

    hub.UiToast.showToast('关卡加载失败，请稍后重试');
    this.hide();
  }

  /** Selects the marker (a colored corner) that newly added tiles get. */
  choose(marker: number): void {
    this.marker = marker;
    for (const [index, button] of this.flgRoot.children.entries())
      fieldsOf(button, markerButton).frame.active = MARKERS[index] === marker;
  }

  private addTile(value: number): void {
    if (!this.record) return;
    // The hand is checked without the new tile: a value that it already contains four times is
    // refused, and so is any value once there are 14 tiles.
    const refusal = refusalOf(this.hand, value);
    if (refusal) hub.UiToast.showToast(refusal);
    else this.showHand([...this.hand, [value, this.marker]]);
  }

  /**
   * Removes the markers from the tiles in the hand and also deselects the current one, so that the
   * next tile is added without a marker. The level itself stays unchanged until it is saved.
   */
  private clearMarkers(): void {
    this.choose(NO_MARKER);
    this.showHand(this.hand.map(([value]) => [value, NO_MARKER]));
  }

  private showHand(hand: MarkedTile[]): void {
    this.hand = hand;
    this.hint.node.active = !hand.length;
    // Each tap handler holds its tile's index. Removing a tile moves those after it down by one,
    // so the whole row has to be bound again after a change.
    repeat(this.selectpai_root, pai_item, hand, (tile, [value, marker], index) => {
      showPai2d(tile, value, marker);
      UIEventListener.forQuickTaps(tile).Click(() => this.removeTile(index), AudioName.pai_click);
    });
  }

  private removeTile(index: number): void {
    this.showHand(this.hand.toSpliced(index, 1));
  }

  /**
   * Without a record there is nothing to lose, so the form closes without a question while a level
   * is still loading.
   */
  private async leave(): Promise<void> {
    const isCurrent = this.trackOpening();

    if (this.hasUnsavedChanges()) {
      const message = '牌堆还没有保存，要放弃修改吗？';
      const mayDiscard = await askToConfirm({ message, ok: '放弃', cancel: '继续编辑' });
      if (!mayDiscard) return;
    }

    if (isCurrent()) this.hide();
  }

  /**
   * Compares by content, and ignores the order of tapping: removing a tile and adding it again
   * with the same marker counts as no change. This relies on `save` storing hands in the order of
   * `sortedHand`.
   */
  private hasUnsavedChanges(): boolean {
    if (!this.record) return false;
    const savedHand = markedTiles(this.record);
    return JSON.stringify(savedHand) !== JSON.stringify(sortedHand(this.hand));
  }

  private async save(): Promise<void> {
    // Both are read before the request, so the message and the event below still name the saved
    // level if another one is opened meanwhile.
    const { record, levelNumber } = this;
    if (!record) return;

    const hand = sortedHand(this.hand);
    // The two arrays run in parallel, with one entry per tile at the same index. A hand of [21,
    // -1] and [5, 5] is sorted and stored as values 5, 21 and markers 5, -1.
    const values = hand.map(([value]) => value);
    const markers = hand.map(([, marker]) => marker);

    const isCurrent = this.trackOpening();
    const isDone = await withWaitingOverlay(
      hub.endgameManager.setIdxData({ ...record, myPoker: values, flg: markers }),
    );
    // After a failure the form stays open with its hand untouched, so the streamer can try again.
    if (!isDone) {
      hub.UiToast.showToast('保存失败，请稍后重试');
      return;
    }

    hub.UiToast.showToast(`关卡${levelNumber}牌堆保存成功`);
    // Sent even if this opening is over, because the level has changed either way. Only hiding the
    // form depends on `isCurrent`.
    eventMananger.sendEvent('SAVE_EGMJDIY', record.idx);
    if (isCurrent()) this.hide();
  }
}
