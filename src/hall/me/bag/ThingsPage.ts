/*
 * Shows the items that a `BagSource` provides as a grid, with a card for the selected one. `open`
 * picks the source by menu, draws what it already holds and starts a request; `refresh` then draws
 * again with the outcome. `draw` fills the grid and ends in `select`, which fills the card and
 * redraws the cells. Entries are looked up by id each time, so the id in `selectedId` is the only
 * link between grid, card and button.
 */
import type { Node } from '../../../engine/Node.ts';
import { trackLatest } from '../../../engine/trackLatest.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { answerNote, type RequestState } from '../../../ui/kit/elements/answerNote.ts';
import { group, heading, image, text } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { showFittedPicture } from '../../widgets/showFittedPicture.ts';
import type { BagEntry, BagSource } from './Thing.ts';
import { thingCell } from './thingCell.ts';
import type { MenuPage } from './wardrobe/MenuPage.ts';

/** Maximum size of the selected item's picture. */
const PICTURE_SIZE = [140, 140] as const;

/**
 * The part of a name before the @ is the field through which `ThingsPage` reaches the element. The
 * detail card starts hidden and appears once `draw` finds items.
 */
export const thingsPage = group(
  { hidden: true },
  {
    'items@ListView': list({ at: [-76, -31], size: [562, 520], item: thingCell, column: 4, gap: 6 }),
    'empty@AnswerNote': answerNote('背包里还没有东西', { at: [-76, -31] }),
    'detail@': card(
      { at: [380, -31], size: [300, 520], hidden: true },
      {
        'goodsName@Label': heading('', { at: [0, 226], align: 'center', size: [270, 36], fit: 'shrink' }),
        light: image('art://light-glow', { at: [0, 108], size: [250, 210], color: '#FFE9A8', opacity: 190 }),
        'goodsIco@Sprite': image(null, { at: [0, 108] }),
        'goodsNum@Label': text('', { at: [0, 16], fontSize: 24, weight: 700 }),
        'goodsDetail@Label': text('', { at: [0, -54], size: [270, 80], fit: 'wrap', fontSize: 22, color: INK.second }),
        'goodsExpire@Label': text('', {
          at: [0, -124],
          size: [276, 30],
          fit: 'shrink',
          fontSize: 22,
          color: INK.second,
        }),
        'btnNode@': btn('使用', { at: [0, -200], size: [200, 66] }),
      },
    ),
  },
);

/** Page with a grid of items and the details of the selected one. The menu determines which items are listed. */
export class ThingsPage implements MenuPage {
  private readonly parts;
  private menu = 0;
  /**
   * Id 0 stands for no selection; `draw` then falls back to the first item.
   */
  private selectedId = 0;
  private requestState: RequestState = 'loading';

  constructor(
    readonly node: Node,
    private readonly sources: Record<number, BagSource>,
  ) {
    this.parts = fieldsOf(node, thingsPage);
    this.parts.empty.retried.on(() => void this.refresh());
    // The entry is looked up at the time of the click, because sources may build new entries on
    // each call of `all`. Nothing happens if the item is gone or can't be used.
    UIEventListener.Get(this.parts.btnNode).Click(() => this.find(this.selectedId)?.use?.());
  }

  open(menu: number): void {
    this.menu = menu;
    // The list opens at its top, where an item selected earlier may not be visible.
    this.selectedId = 0;
    this.requestState = 'loading';
    // Items that the source already holds appear at once, without waiting for the request.
    this.draw();
    void this.refresh();
  }

  async refresh(): Promise<void> {
    // Must be set up before the await. A reply that is no longer current is dropped, so a slow
    // request can't change the state shown for a menu opened later.
    const isCurrent = trackLatest(this.node);
    const reply = await this.source.pull();
    if (!isCurrent()) return;
    // The reply only tells failure from success. The items come from `all`, so those still held
    // stay visible after a failed request.
    this.requestState = reply === null ? 'failed' : 'loaded';
    this.draw();
  }

  private get source(): BagSource {
    // `sources` needs an entry for each menu passed to `open`; a menu without one makes the
    // callers throw.
    return this.sources[this.menu]!;
  }

  private find(id: number): BagEntry | undefined {
    return this.source.all().find((entry) => entry.id === id);
  }

  /** Redraws the page. Needed after an item was used, because its quantity has changed or it is gone. */
  draw(): void {
    const things = this.source.all();
    this.parts.empty.showState(this.requestState, things.length);
    this.parts.detail.active = things.length > 0;
    this.parts.items.show(this.menu, things, (node, entry) => this.showEntry(node, entry));

    // If the selected item is gone, the first one is selected, so the list goes back to its top.
    const stillSelected = things.find(({ id }) => id === this.selectedId);
    if (!stillSelected) this.parts.items.scrollView!.scrollToTop();
    const selected = stillSelected ?? things[0];
    // Also runs if the selection hasn't changed, so that the card shows the new amount after an
    // item was used.
    if (selected) this.select(selected.id);
  }

  private showEntry(node: Node, entry: BagEntry): void {
    const cell = fieldsOf(node, thingCell);
    entry.show(cell.goods);
    cell.goodsLabel.text = entry.name;
    cell.selectFrame.active = entry.id === this.selectedId;
    cell.redPoint.active = entry.isNew;
    UIEventListener.Get(node).Click(() => this.select(entry.id));
  }

  select(id: number): void {
    const entry = this.find(id);
    if (!entry) return;

    // The id must be set and `onViewed` called before `notifyUpdate`, because the redrawn cells
    // read both the selection and `isNew`.
    this.selectedId = id;
    entry.onViewed?.();
    this.parts.items.notifyUpdate();

    const { goodsName, goodsIco, goodsNum, goodsDetail, goodsExpire, btnNode } = this.parts;
    goodsName.text = entry.name;
    void showFittedPicture(goodsIco, entry.picture, PICTURE_SIZE);
    goodsNum.text = entry.amount;
    goodsDetail.text = entry.description;
    goodsExpire.text = entry.until;
    btnNode.active = !!entry.use;
  }
}
