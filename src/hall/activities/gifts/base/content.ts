import { D } from '../../../../core/config/D.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import type { Node } from '../../../../engine/Node.ts';
import { trackLatest } from '../../../../engine/trackLatest.ts';
import { transformOf } from '../../../../engine/widgets/UITransform.ts';
import { hub } from '../../../../hub.ts';
import { dressOf } from '../../../../services/player/items.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { group } from '../../../../ui/kit/elements/basic.ts';
import { roundBtn } from '../../../../ui/kit/elements/buttons.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { rewardCell } from '../../../../ui/kit/elements/rewards.ts';
import { type Element, type FieldsOf, fieldsOf, type NodeProps } from '../../../../ui/kit/layout.ts';
import { placeInGrid } from '../../../../ui/util/placeInGrid.ts';
import { isPreviewed, previewDress } from '../../../shop/preview/previewDress.ts';
import { showItemTip } from '../../../widgets/itemTip.ts';
import { showReward } from '../../../widgets/rewardCells.ts';

const MAX_CELL_SIDE = 104;
const CELL_GAP = 10;

/** Size of the preview button. It is the same on small cells, so that a thumb can hit it. */
const PREVIEW_SIZE = 36;

const createCell = (side: number) => {
  const corner = (side - PREVIEW_SIZE) / 2 + 6;
  return group(
    { size: [side, side] },
    {
      'reward@': rewardCell({ side }),
      'btn_look@': roundBtn('art://glyph-eye', { at: [corner, corner], size: [PREVIEW_SIZE, PREVIEW_SIZE] }),
    },
  );
};

/** The area that shows the contents of a pack. */
export const packContents = (place: NodeProps & { size: readonly [number, number] }): Element<'UITransform'> =>
  group(place, {});

/** Shows the items that the goods contain, as large as the area allows. */
export async function showContent(area: Node, goodsId: number): Promise<void> {
  const isCurrent = trackLatest(area);
  const props = await hub.shopService.getRewardByGoodsId(goodsId);
  if (isCurrent()) showProps(area, props);
}

/** Shows items as large as the area allows. */
export function showProps(area: Node, props: readonly Prop[]): void {
  // Cancels a call of `showContent` that is still loading other items for this area. They would replace these.
  trackLatest(area);

  const knownProps = props.filter(({ prop_id }) => D.itemList[prop_id]);
  const grid = bestGrid(knownProps.length, transformOf(area));
  const cell = createCell(grid.side);

  // `repeat` reuses the cells from the last call, which only works if they have the right size.
  const firstCell = area.children[0];
  const hasCellsOfOtherSize = firstCell && transformOf(firstCell).width !== grid.side;
  if (hasCellsOfOtherSize) area.removeChildren();

  repeat(area, cell, knownProps, (node, prop, index) => {
    const { column, row } = placeInGrid(index, knownProps.length, grid.columns);
    const pitch = grid.side + CELL_GAP;
    node.setPosition(column * pitch, row * pitch);
    showItem(fieldsOf(node, cell), prop);
  });
}

interface Grid {
  columns: number;
  /** The side length of a cell that shows one item. */
  side: number;
}

/** Returns the grid in which this many cells are as large as possible. */
export function bestGrid(cellCount: number, area: { width: number; height: number }): Grid {
  let best: Grid = { columns: 1, side: largestSide(cellCount, 1, area) };
  for (let columns = 2; columns <= cellCount; columns++) {
    const side = largestSide(cellCount, columns, area);
    if (side > best.side) best = { columns, side };
  }
  return best;
}

function largestSide(cellCount: number, columns: number, area: { width: number; height: number }): number {
  const rows = Math.ceil(cellCount / columns);
  const widthPerCell = (area.width + CELL_GAP) / columns - CELL_GAP;
  const heightPerCell = (area.height + CELL_GAP) / rows - CELL_GAP;
  return Math.floor(Math.min(MAX_CELL_SIDE, widthPerCell, heightPerCell));
}

function showItem({ reward, btn_look }: FieldsOf<typeof createCell>, prop: Prop): void {
  const item = D.itemList[prop.prop_id]!;
  const dress = dressOf(item);
  // Skins have no amount.
  showReward(reward, dress ? { ...prop, prop_num: '' } : prop);
  UIEventListener.Get(reward).Click(() => showItemTip(prop.prop_id, reward));
  // If both have a touch margin, a tap on the item next to the preview button belongs to the item.
  transformOf(reward).reach = 1;

  // Some skins can be previewed.
  btn_look.active = !!dress?.dressPrefab && isPreviewed(dress);
  UIEventListener.Get(btn_look).Click(() => previewDress(item.effectParameter!));
}
