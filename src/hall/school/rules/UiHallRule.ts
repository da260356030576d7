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
import { buildNode, fieldsOf } from '../../../ui/kit/layout.ts';
import { exampleHand, TILE_PITCH } from './exampleHand.ts';
import { EXAMPLE_HEIGHT, pfb_des0, pfb_des1, pfb_title1, ruleLayout } from './layout.ts';
import { entriesOf, examplesOf, isText, type RuleEntry, type RuleFile } from './ruleFile.ts';
import { facesOf, showTile } from './tileRow.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiHallRule: UiHallRule;
  }
}

declare module '../../../services/friends/invitations.ts' {
  interface GameInfoRow {
    /** Address of the rule file, and of the one for friend rooms. */
    rule_url_new?: string | null;
    rule2_url?: string | null;
  }
}

/** Shows the rules of a game, and its winning hands. */
@window('hall_rules://UiHallRule', ruleLayout)
export class UiHallRule extends formOf(ruleLayout) {
  togArr: Toggle[] = [];
  /** The game whose content has been built, and the file that it comes from. */
  lastGameid = 0;
  private lastUrl = '';
  curShowGameid = 0;
  ruledata: RuleFile | null = null;
  /** Entries that still have to be built, one example per frame. */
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
    UIEventListener.Get(this.btn_feelback).Click(() => void showForm('UiHallFeedback'));
    this.btn_feelback.active = !env.native;
  }

  /** `tab` is 0 for the text, and 1 for the winning hands. */
  override reload(gameId?: number, tab = 1): void {
    const id = gameId ?? globalData.gameID;
    const url = ruleUrl(id);
    this.curShowGameid = id;
    this.showViews(null);
    this.togGroup.chooseSilently(tab);
    if (id === this.lastGameid && url === this.lastUrl) this.tog_checkEvents();
    else void this.load(id, url);
  }

  tog_checkEvents(): void {
    // The tab for winning hands is hidden in friend rooms, and for games without any winning hands.
    const isOnlyText = globalData.isAmongFriends() || (!!this.ruledata && !entriesOf(this.ruledata.demo).length);
    this.pfb_tab0.active = true;
    this.pfb_tab1.active = !isOnlyText;
    if (!this.ruledata) return;
    if (isOnlyText) this.togGroup.chooseSilently(0);
    const isRule = isOnlyText || this.togArr[0]!.isChecked;
    this.showViews(isRule ? this.scrollview_rule : this.scrollview_paitype);
  }

  private showViews(shownView: ScrollView | null): void {
    for (const view of [this.scrollview_rule, this.scrollview_paitype]) view.node.active = view === shownView;
    this.empty.active = false;
    shownView?.scrollToTop(0.2);
  }

  private async load(id: number, url: string): Promise<void> {
    this.clear(id);
    const isCurrent = this.trackOpening();
    const file: RuleFile | null = url ? await hub.remoteAssetsHelper.load_res(url, '.json') : null;
    if (!isCurrent()) return;
    if (!file) {
      this.empty.active = true;
      return;
    }
    this.ruledata = file;
    this.title0.text = `${file.name ?? ''}规则`;
    this.nameExamples(examplesOf(file).every(isText) ? '牌型大小' : '胡牌番型');
    const queue = (content: Layout, entries: RuleEntry[]) => entries.map((entry) => ({ content, entry }));
    this.pendingEntries = [
      ...queue(this.content_rule, entriesOf(file.rule)),
      ...queue(this.conten_paitype, examplesOf(file)),
    ];
    this.build();
    this.lastGameid = id;
    this.lastUrl = url;
    this.tog_checkEvents();
  }

  /** Card games have patterns, but they aren't winning hands, so this tab has another name. */
  private nameExamples(name: string): void {
    for (const face of ['on', 'off']) this.pfb_tab1.find(`${face}/text`)!.component(Label)!.text = name;
  }

  private clear(id: number): void {
    this.lastGameid = 0;
    this.ruledata = null;
    this.pendingEntries = [];
    this.title0.text = `${D.gameInfo[id]?.name ?? ''}规则`;
    for (const content of [this.content_rule, this.conten_paitype]) {
      for (const item of [...content.node.children]) item.destroy();
    }
    this.tog_checkEvents();
  }

  override update(): void {
    if (this.pendingEntries.length) this.build();
  }

  override lateUpdate(): void {
    const { conten_paitype, scrollview_paitype } = this;
    if (!scrollview_paitype.node.active) return;
    // Measured each time, because the window grows while it opens.
    const visibleBox = transformOf(scrollview_paitype.node).worldBox;
    this.checkScrollViewVisible(visibleBox, conten_paitype.node, (item, visible) => {
      for (const part of item.children) part.active = visible;
    });
  }

  /** Builds the entries up to the next example, because too many tiles in one frame would cause a noticeable delay. */
  private build(): void {
    for (let nextEntry = this.pendingEntries.shift(); nextEntry; nextEntry = this.pendingEntries.shift()) {
      const { content, entry } = nextEntry;
      this.addEntry(content, entry);
      if (!isText(entry)) break;
    }
    for (const [view, content] of [
      [this.scrollview_rule, this.content_rule],
      [this.scrollview_paitype, this.conten_paitype],
    ] as const) {
      content.arrange();
      transformOf(view.content!).height = transformOf(content.node).height;
    }
  }

  private addEntry({ node }: Layout, entry: RuleEntry): void {
    const des = `${entry.des ?? ''}`;
    addTitle(node, `${entry.title ?? ''}`, isText(entry) ? '' : des);
    if (!isText(entry)) this.addExample(node, entry);
    else if (des) buildNode(pfb_des0, 'pfb_des0', node).component(Label)!.text = des;
  }

  private addExample(content: Node, entry: RuleEntry): void {
    const item = buildNode(pfb_des1, 'pfb_des1', content);
    const { paiarr, hand, cpgpai } = fieldsOf(item, pfb_des1);
    const tiles = exampleHand(entry);
    const faces = facesOf(this.curShowGameid);
    for (const [row, slots] of [
      [hand, tiles.hand],
      [cpgpai, tiles.melds],
    ] as const) {
      row.children.forEach((node, i) => {
        const slot = slots[i];
        node.active = !!slot;
        if (slot) showTile(node, slot.value, slot.flag, faces);
      });
    }
    hand.x = tiles.x;
    if (!cpgpai.child('pai16')!.active) return;
    transformOf(item).height = EXAMPLE_HEIGHT.twoLines;
    paiarr.y = EXAMPLE_HEIGHT.oneLine / 2;
    // If the hand is placed below the melds, it starts at the same position as they do.
    const firstTile = tiles.hand.findIndex((slot) => slot);
    hand.setPosition(tiles.x - firstTile * TILE_PITCH, -EXAMPLE_HEIGHT.oneLine);
  }
}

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
