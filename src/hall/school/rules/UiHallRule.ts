import { D } from '../../../core/config/D.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import type { Layout } from '../../../engine/widgets/Layout.ts';
import type { ScrollView } from '../../../engine/widgets/ScrollView.ts';
import type { Toggle } from '../../../engine/widgets/Toggle.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { setTabName } from '../../../ui/kit/elements/inputs.ts';
import { buildNode, fieldsOf } from '../../../ui/kit/layout.ts';
import { exampleHand, type Slot, TILE_PITCH } from './exampleHand.ts';
import { EXAMPLE_HEIGHT, pfb_des0, pfb_des1, pfb_title1, ruleLayout } from './layout.ts';
import { entriesOf, examplesOf, isText, type RuleEntry, type RuleFile } from './ruleFile.ts';
import { showTile, type TileStyle, tileStyleOf } from './tileRow.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiHallRule: UiHallRule;
  }
}

declare module '../../../services/friends/invitations.ts' {
  interface GameInfoRow {
    /** Address of the game's rule file, and of the one for its friend rooms. */
    rule_url_new?: string | null;
    rule2_url?: string | null;
  }
}

const Tab = { TEXT: 0, HANDS: 1 } as const;

/** Shows the rules of a game, and its winning hands. */
@window('hall_rules://UiHallRule', ruleLayout)
export class UiHallRule extends formOf(ruleLayout) {
  togArr: Toggle[] = [];
  /**
   * The game whose rules the window contains, and the address of its rule file. `curShowGameid` is the game requested
   * last, whose rules may still be loading.
   */
  lastGameid = 0;
  private lastUrl = '';
  curShowGameid = 0;
  ruledata: RuleFile | null = null;
  /** Entries of the rules that still have to be displayed. Only one example hand is added per frame. */
  private pendingEntries: { content: Layout; entry: RuleEntry }[] = [];

  get pfb_tab0(): Node {
    return this.togArr[0]!.node;
  }

  get pfb_tab1(): Node {
    return this.togArr[1]!.node;
  }

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.togArr = this.togGroup.toggles;
    this.togGroup.chosen.on(() => this.tog_checkEvents());
    UIEventListener.Get(this.btn_feelback).Click(() => showForm('UiHallFeedback'));
    this.btn_feelback.active = !env.native;
  }

  /** `tab` is 0 for the text of the rules, and 1 for the winning hands. */
  override reload(requestedGameId?: number, tab: number = Tab.HANDS): void {
    const gameId = requestedGameId ?? globalData.gameID;
    const url = ruleUrl(gameId);

    this.curShowGameid = gameId;
    this.showViews(null);
    this.togGroup.chooseSilently(tab);

    // The rules stay in the window when it closes.
    const isLoaded = gameId === this.lastGameid && url === this.lastUrl;
    if (isLoaded) this.tog_checkEvents();
    else void this.load(gameId, url);
  }

  /**
   * Shows the selected tab, once the rules have loaded. The tab with winning hands is hidden if there are none, and in
   * friend rooms.
   */
  tog_checkEvents(): void {
    // Until the rules have loaded, `ruledata` is null, and they may still contain winning hands.
    const mayHaveHands = !this.ruledata || entriesOf(this.ruledata.demo).length > 0;
    const showsHandsTab = !globalData.isAmongFriends() && mayHaveHands;
    this.pfb_tab0.active = true;
    this.pfb_tab1.active = showsHandsTab;
    if (!this.ruledata) return;

    if (!showsHandsTab) this.togGroup.chooseSilently(Tab.TEXT);
    const isTextChosen = this.togArr[Tab.TEXT]!.isChecked;
    this.showViews(isTextChosen ? this.scrollview_rule : this.scrollview_paitype);
  }

  private showViews(shownView: ScrollView | null): void {
    for (const view of [this.scrollview_rule, this.scrollview_paitype]) view.node.active = view === shownView;
    this.empty.active = false;
    shownView?.scrollToTop(0.2);
  }

  private async load(gameId: number, url: string): Promise<void> {
    this.clear(gameId);

    const isCurrent = this.trackOpening();
    const file: RuleFile | null = url ? await hub.remoteAssetsHelper.load_res(url, '.json') : null;
    if (!isCurrent()) return;
    if (!file) {
      this.empty.active = true;
      return;
    }

    this.showFile(file);
    this.lastGameid = gameId;
    this.lastUrl = url;
    this.tog_checkEvents();
  }

  /** Shows the first entries of a rule file. `update` adds the others. */
  private showFile(file: RuleFile): void {
    this.ruledata = file;
    this.title0.text = `${file.name ?? ''}规则`;

    // Card games have patterns, but they aren't winning hands, so this tab has another name.
    const examples = examplesOf(file);
    const hasOnlyTexts = examples.every(isText);
    this.nameExamplesTab(hasOnlyTexts ? '牌型大小' : '胡牌番型');

    this.pendingEntries = [];
    for (const entry of entriesOf(file.rule)) this.pendingEntries.push({ content: this.content_rule, entry });
    for (const entry of examples) this.pendingEntries.push({ content: this.conten_paitype, entry });
    this.buildNextEntries();
  }

  private nameExamplesTab(name: string): void {
    setTabName(this.pfb_tab1, name);
  }

  /** Removes the rules of the previous game, and shows the name of the one whose rules are about to load. */
  private clear(gameId: number): void {
    this.lastGameid = 0;
    this.ruledata = null;
    this.pendingEntries = [];
    this.title0.text = `${D.gameInfo[gameId]?.name ?? ''}规则`;

    for (const content of [this.content_rule, this.conten_paitype]) {
      for (const item of [...content.node.children]) item.destroy();
    }

    this.tog_checkEvents();
  }

  override update(): void {
    if (this.pendingEntries.length) this.buildNextEntries();
  }

  /** Hides the entries that are outside the visible area, so that the tiles of their example hands aren't drawn. */
  override lateUpdate(): void {
    const isTextShown = this.scrollview_rule.node.active;
    const view = isTextShown ? this.scrollview_rule : this.scrollview_paitype;
    const content = isTextShown ? this.content_rule : this.conten_paitype;
    if (!view.node.active) return;

    // Measure the visible area in each frame, because the window grows while it opens.
    const visibleBox = transformOf(view.node).worldBox;
    this.checkScrollViewVisible(visibleBox, content.node, (item, visible) => {
      for (const part of item.children) part.active = visible;
    });
  }

  /**
   * Adds the pending entries of the rules up to the first example hand, or all of them if there is none. The others
   * follow in the next frames, because too many tiles in one frame would cause a noticeable delay.
   */
  private buildNextEntries(): void {
    const { pendingEntries } = this;
    const exampleIndex = pendingEntries.findIndex(({ entry }) => !isText(entry));
    const count = exampleIndex < 0 ? pendingEntries.length : exampleIndex + 1;

    this.pendingEntries = pendingEntries.slice(count);
    for (const { content, entry } of pendingEntries.slice(0, count)) this.addEntry(content, entry);

    resizeView(this.scrollview_rule, this.content_rule);
    resizeView(this.scrollview_paitype, this.conten_paitype);
  }

  private addEntry({ node }: Layout, entry: RuleEntry): void {
    const title = `${entry.title ?? ''}`;
    const description = `${entry.des ?? ''}`;

    if (isText(entry)) {
      addTitle(node, title, '');
      if (description) buildNode(pfb_des0, 'pfb_des0', node).component(Label)!.text = description;
      return;
    }

    // The description of an example hand is part of its title.
    addTitle(node, title, description);
    this.addExample(node, entry);
  }

  /** Adds an example hand. Its melds are on the left, and its other tiles next to them or, if they don't fit, below. */
  private addExample(content: Node, entry: RuleEntry): void {
    const item = buildNode(pfb_des1, 'pfb_des1', content);
    const { paiarr: lines, hand, cpgpai: melds } = fieldsOf(item, pfb_des1);

    const example = exampleHand(entry);
    const style = tileStyleOf(this.curShowGameid);
    showSlots(hand, example.hand, style);
    showSlots(melds, example.melds, style);

    // The melds fill the line if their last slot has a tile.
    const isLineFull = melds.children.at(-1)!.active;
    if (!isLineFull) {
      hand.x = example.x;
      return;
    }

    transformOf(item).height = EXAMPLE_HEIGHT.twoLines;
    lines.y = EXAMPLE_HEIGHT.oneLine / 2;

    // The first slots of the hand are empty. Move it to the left by their width, so that its first tile is below the
    // first meld.
    const emptySlotCount = example.hand.findIndex((slot) => slot !== null);
    hand.setPosition(example.x - emptySlotCount * TILE_PITCH, -EXAMPLE_HEIGHT.oneLine);
  }
}

/** Shows the tiles of a row, and hides the nodes of empty slots. */
function showSlots(row: Node, slots: readonly Slot[], style: TileStyle): void {
  for (const [index, tile] of row.children.entries()) {
    const slot = slots[index];
    tile.active = !!slot;
    if (slot) showTile(tile, slot.value, slot.flag, style);
  }
}

/** Arranges the entries, and makes the scrollable area as high as they are. */
function resizeView(view: ScrollView, content: Layout): void {
  content.arrange();
  transformOf(view.content!).height = transformOf(content.node).height;
}

/** Returns the address of the game's rule file, or '' if it has none. */
function ruleUrl(gameId: number): string {
  const row = D.gameInfo[gameId];
  return (globalData.isAmongFriends() ? row?.rule2_url : row?.rule_url_new) || '';
}

function addTitle(content: Node, title: string, des: string): void {
  if (!title && !des) return;

  const item = buildNode(pfb_title1, 'pfb_title1', content);
  const parts = fieldsOf(item, pfb_title1);

  parts.title.text = title;
  parts.des.text = des;

  const box = transformOf(item);
  box.anchorY = 1;
  if (des) box.height += transformOf(parts.des.node).height + 6;
}
