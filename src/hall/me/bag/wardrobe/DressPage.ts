import type { Node } from '../../../../engine/Node.ts';
import { trackLatest } from '../../../../engine/trackLatest.ts';
import { transformOf } from '../../../../engine/widgets/UITransform.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { answerNote, type RequestState } from '../../../../ui/kit/elements/answerNote.ts';
import { group } from '../../../../ui/kit/elements/basic.ts';
import { setTabName, tab, tabs } from '../../../../ui/kit/elements/inputs.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { dot } from '../../../../ui/kit/elements/marks.ts';
import { scroll } from '../../../../ui/kit/elements/scroll.ts';
import { buildNode, fieldsOf } from '../../../../ui/kit/layout.ts';
import { purse } from '../../../widgets/purse.ts';
import { dressCell, showDress } from './dressCell.ts';
import type { MenuPage } from './MenuPage.ts';
import { isSameWearable, type Shelf, shelvesOf, type Wearable } from './shelves.ts';
import { WearDetail, wearCard } from './WearDetail.ts';
import { equipWearable, markDressSeen } from './wear.ts';

/** With more tabs than this, there is no room for the bar with the player's balances. */
const TABS_WITH_PURSE = 3;
const TAB_SIZE = { width: 118, height: 44, gap: 8 };
const TAB_STEP = TAB_SIZE.width + TAB_SIZE.gap;
/**
 * Size of the row of tabs: slightly wider than seven tabs, so that a partly visible eighth tab shows that there are
 * more.
 */
const TABS_SIZE = [900, 64] as const;

/** Name of the node with a tab's red dot. */
const RED_DOT = 'redPoint';

export const dressPage = group(
  { hidden: true },
  {
    'tabs@ScrollView': scroll(
      { at: [90, 208], size: TABS_SIZE, horizontal: true },
      { 'types@ToggleContainer': tabs([], { size: [0, TAB_SIZE.height] }) },
    ),
    'purse@UserBeanComp': purse([532, 208]),
    'dresses@ListView': list({ at: [-119, -57], size: [482, 470], item: dressCell, column: 3, gap: 10 }),
    'note@AnswerNote': answerNote('这里还没有装扮', { at: [-119, -57] }),
    'wearing@': { ...wearCard, place: { ...wearCard.place, at: [342, -57] } } as typeof wearCard,
  },
);

/** Page that lists a menu's skins by type, or its voices by game, next to the details of the selected one. */
export class DressPage implements MenuPage {
  private readonly parts;
  private readonly detail: WearDetail;
  private menu = 0;
  private shelves: Shelf[] = [];
  /** Id of the selected tab, by menu. */
  private readonly tabs = new Map<number, number>();
  private chosen: Wearable | null = null;

  constructor(readonly node: Node) {
    this.parts = fieldsOf(node, dressPage);
    this.detail = new WearDetail(this.parts.wearing, (wearable) => void this.equip(wearable));
    this.parts.note.retried.on(() => void this.refresh());
    this.parts.types.chosen.on((_toggle, index) => {
      this.tabs.set(this.menu, this.shelves[index]!.id);
      this.draw('loaded');
    });
  }

  open(menu: number): void {
    // The list opens at its top, with the equipped skin. One selected earlier may be further down.
    this.chosen = null;
    if (menu !== this.menu) {
      this.menu = menu;
      this.shelves = [];
      this.draw('loading');
    }

    void this.refresh();
  }

  /** Forgets the selected tabs when the account changes, because the new account has its own skins. */
  forget(): void {
    this.menu = 0;
    this.tabs.clear();
  }

  /** Fetches the skins again. If that fails, the old ones stay. */
  async refresh(): Promise<void> {
    const { menu } = this;
    const isCurrent = trackLatest(this.node);
    const shelves = await shelvesOf(menu);
    if (!isCurrent()) return;
    if (shelves) this.shelves = shelves;
    this.draw(shelves ? 'loaded' : 'failed');
  }

  /** Content of the selected tab, or of the first one if none is selected. */
  private get shelf(): Shelf | undefined {
    const { shelves } = this;
    return shelves.find(({ id }) => id === this.tabs.get(this.menu)) ?? shelves[0];
  }

  private draw(requestState: RequestState): void {
    const { shelf } = this;
    const wearables = shelf?.wearables ?? [];

    // Keep the selected skin if it is still listed. Otherwise, select the equipped one.
    const stillChosen = wearables.find((wearable) => isSameWearable(wearable, this.chosen));
    const equipped = wearables.find(({ isWorn }) => isWorn);
    this.chosen = stillChosen ?? equipped ?? wearables[0] ?? null;

    this.parts.note.showState(requestState, wearables.length);
    // A skin moves up when it is bought or equipped. The list then starts at its top again, so that the skin stays
    // visible.
    const order = wearables.map(({ dressId }) => dressId).join();
    this.parts.dresses.show(`${this.menu}/${shelf?.id}/${order}`, wearables, (node, wearable) => {
      showDress(node, wearable, isSameWearable(wearable, this.chosen));
      UIEventListener.forQuickTaps(node).Click(() => this.choose(wearable));
    });
    this.showDetail();
  }

  /** Shows one tab for each shelf, and marks the selected one. A single tab is hidden. */
  private showTabs(): void {
    const { shelves } = this;
    const { types, purse: balances, tabs: tabRow } = this.parts;
    const tabCount = shelves.length;

    // Create the missing tabs. Those that are left over from another menu are hidden below.
    for (let index = types.toggles.length; index < tabCount; index++) addTab(types.node, index);
    types.refresh();

    const tabsWidth = tabCount * TAB_STEP - TAB_SIZE.gap;
    transformOf(tabRow.content!).width = Math.max(TABS_SIZE[0], tabsWidth);
    balances.node.active = tabCount <= TABS_WITH_PURSE;
    types.node.active = tabCount > 1;

    const selectedShelf = this.shelf;
    for (const [index, toggle] of types.toggles.entries()) {
      const shelf = shelves[index];
      toggle.node.active = !!shelf;
      toggle.setSilently(!!shelf && shelf === selectedShelf);
      if (shelf) showTab(toggle.node, shelf);
    }
  }

  private choose(wearable: Wearable): void {
    this.chosen = wearable;
    this.showDetail();
    this.parts.dresses.notifyUpdate();
    // Tapping a voice that the player owns equips it immediately.
    if (wearable.voice && wearable.isOwned && !wearable.isWorn) void this.equip(wearable);
  }

  /** Equips a skin and marks it right away, because fetching the skins again can take long or fail. */
  private async equip(wearable: Wearable): Promise<void> {
    const isEquipped = await equipWearable(wearable);
    const shelf = this.shelves.find(({ wearables }) => wearables.includes(wearable));
    if (!isEquipped || !shelf || !this.node.isValid) return;

    for (const other of shelf.wearables) other.isWorn = other === wearable;
    this.draw('loaded');
  }

  private showDetail(): void {
    if (this.chosen) markDressSeen(this.chosen);
    this.detail.show(this.chosen);
    // Must come last: looking at a skin removes its mark as new, which may also remove the red dot of its tab.
    this.showTabs();
  }
}

function addTab(parent: Node, index: number): void {
  const { width, height } = TAB_SIZE;
  const at = [index * TAB_STEP + width / 2, 0] as const;
  buildNode(tab('', { at, size: [width, height] }), `${index}`, parent);
}

/** Shows a tab's name, and a red dot if it contains something new. */
function showTab(node: Node, { name, wearables }: Shelf): void {
  const redDot = node.child(RED_DOT) ?? buildNode(dot(), RED_DOT, node);
  redDot.active = wearables.some(({ isNew }) => isNew);
  setTabName(node, name);
}
