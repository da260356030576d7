import { D } from '../../core/config/D.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import type { Node } from '../../engine/Node.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { createSlot, exampleHand } from '../../hall/school/rules/exampleHand.ts';
import { exampleFor, isText, type RuleEntry, type RuleFile } from '../../hall/school/rules/ruleFile.ts';
import { isFaceDown } from '../../hall/school/rules/tileRow.ts';
import { hub } from '../../hub.ts';
import type { Tile } from '../../table/board/Board.ts';
import { closesAfterHand } from '../../table/families/closesAfterHand.ts';
import { showFlatTile } from '../../table/screens/flatTiles.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { leftAligned, text } from '../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { labelledCheck } from '../../ui/kit/elements/labelledCheck.ts';
import { list } from '../../ui/kit/elements/lists.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { rowCard } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode, fieldsOf } from '../../ui/kit/layout.ts';
import { listRow } from '../../ui/kit/skins/panels.ts';
import { isAdviceAutoOpen, setAdviceAutoOpen } from './adviceSteps.ts';
import { formatMultiple, zodiacData } from './zodiacData.ts';

/** Width of a tile, and of the gap between melds. */
const [TILE_WIDTH, GROUP_GAP] = [38, 14];

const handLayout = rowCard(
  { size: [660, 150] },
  {
    'name@Label': text('', { at: [-306, 50], anchor: [0, 0.5], fontSize: 26, weight: 700, color: '#A8301F' }),
    'des@Label': text('', { at: [-306, 18], ...leftAligned(612, 28), fontSize: 20 }),
    'tiles@': autoLayout({ at: [-306, -34], anchor: [0, 0.5], layout: { spacingX: 1 } }, {}),
  },
);

const createLayout = ({ height, listY, listHeight }: { height: number; listY: number; listHeight: number }) =>
  dialog(
    { size: [740, height], title: '推荐牌型' },
    {
      'hands@ListView': list({ at: [0, listY], size: [680, listHeight], item: handLayout }),
      'opens@Toggle': labelledCheck('自动弹出', { at: [-120, -126] }),
      'btnClose@': closeBtn(),
    },
  );

export const adviceLayout = createLayout({ height: 380, listY: 20, listHeight: 158 });
/** Shows two hands in full. There is no checkbox below them. */
export const longAdviceLayout = createLayout({ height: 430, listY: -31, listHeight: 318 });

/** Shows the kinds of hands that the player could aim for, with their own tiles or an example. */
export class Advice extends closesAfterHand(formOf(adviceLayout)) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.opens.changed.on((on) => setAdviceAutoOpen(on));
    UIEventListener.Get(this.root).Click(() => this.closeOnTap());
  }

  /**
   * Closes the window if this is a game in which it can open automatically. It then covers the table while others play,
   * so a tap anywhere closes it.
   */
  private closeOnTap(): void {
    const canOpenAutomatically = isAdviceAutoOpen() !== null;
    if (canOpenAutomatically) this.hide();
  }

  /** Closes when the player runs out of coins. Otherwise, it would cover the offer to buy new ones. */
  @listen_method(EventName.GOLD_FLY)
  onOutOfCoins(): void {
    if (this.node.active) this.hide();
  }

  override reload(): void {
    const isAutoOpen = isAdviceAutoOpen();
    this.opens.node.active = isAutoOpen !== null;
    this.opens.setSilently(isAutoOpen === true);
    void this.fillList();
  }

  /** Lists the recommended kinds of hands. Their names and examples are in the game's rules, which are loaded first. */
  private async fillList(): Promise<void> {
    const isCurrent = this.trackOpening();
    const url = D.gameInfo[globalData.gameID]?.rule_url_new;
    const file: RuleFile | null = url ? await hub.remoteAssetsHelper.load_res(url, '.json') : null;
    if (!isCurrent()) return;

    // The rules may describe a kind of hand only in words, without an example.
    const kinds = tableData(zodiacData).advice?.kinds ?? [];
    const examples: RuleEntry[] = [];
    for (const kind of kinds) {
      const entry = exampleFor(file?.demo, kind);
      if (entry && !isText(entry)) examples.push(entry);
    }
    if (!examples.length) this.hide();

    this.hands.show('hands', examples, (row, example, index) => {
      // The list begins with the kind of hand that the server recommends most.
      const isHighlighted = index === 0 && examples.length > 1;
      row.component(Sprite)!.picture = listRow(isHighlighted ? 'chosen' : 'plain');
      this.show_hand(row, example);
    });
  }

  private show_hand(node: Node, example: RuleEntry): void {
    const data = tableData(zodiacData);
    const { range, triplets = [], rest = [] } = data.advice!;
    const row = fieldsOf(node, handLayout);
    UIEventListener.Get(node).Click(() => this.closeOnTap());
    row.name.text = handTitle(example, range);
    row.des.text = `${example.des ?? ''}`;

    // Shows the player's own tiles if the server has sent them, otherwise the example.
    const areOwnTilesSent = triplets.length > 0 || rest.length > 0;
    const tileGroups = areOwnTilesSent ? [triplets, rest].map(withoutFlags) : exampleTiles(example);

    row.tiles.removeChildren();
    for (const tiles of tileGroups) {
      // An invisible tile separates each group from the previous one.
      const needsGap = row.tiles.children.length > 0;
      if (needsGap) buildNode(flatTile(GROUP_GAP, { opacity: 0 }), 'gap', row.tiles);
      for (const tile of tiles) {
        const { value, flag } = tile;
        const tileNode = buildNode(flatTile(TILE_WIDTH), `${value}`, row.tiles);
        if (isFaceDown(value, flag)) showFlatTile(tileNode, 0);
        else showFlatTile(tileNode, value, data.markOf(tile));
      }
    }
  }
}

/**
 * Returns the name of a kind of hand with its value: the range of multiples that the server has sent, or the multiple
 * in the rules.
 */
function handTitle({ title, fanNum }: RuleEntry, range?: readonly [lowest: number, highest: number]): string {
  // The title may also contain the multiple of this kind of hand, which is left out here.
  const [name] = `${title}`.split(' ');

  if (!range) {
    const multiple = fanNum ? `x${fanNum}` : '';
    return `【${name}】${multiple}`;
  }

  const lowest = formatMultiple(range[0]);
  const highest = formatMultiple(range[1]);
  const multiples = lowest === highest ? lowest : `${lowest}~${highest}`;
  return `${name}【${multiples}倍】`;
}

const withoutFlags = (values: readonly number[]): Tile[] => values.map((value) => ({ value, flag: 0 }));

/** Returns each meld, and then the hand with the winning tile at the end. */
function exampleTiles(example: RuleEntry): Tile[][] {
  const melds = (example.cpqArr ?? []).map(({ cpg_paiArr: tiles = [] }) =>
    tiles.map(({ paiVal, paiFlag }) => createSlot(paiVal, paiFlag)),
  );
  return [...melds, exampleHand(example).hand].map((group) => group.filter((slot) => slot !== null));
}
