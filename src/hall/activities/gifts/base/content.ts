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

/** Shows what the goods contain, as large as the area allows. */
export async function showContent(area: Node, goodsId: number): Promise<void> {
  const isCurrent = trackLatest(area);
  const props = await hub.shopService.getRewardByGoodsId(goodsId);
  if (isCurrent()) showProps(area, props);
}

export function showProps(area: Node, props: readonly Prop[]): void {
  // Prevents goods whose contents are still being fetched from replacing these items.
  trackLatest(area);
  const knownProps = props.filter(({ prop_id }) => D.itemList[prop_id]);
  const { columns, side } = bestGrid(knownProps.length, transformOf(area));
  const rows = Math.ceil(knownProps.length / columns);
  const cell = createCell(side);
  if (area.children[0] && transformOf(area.children[0]).width !== side) area.removeChildren();
  repeat(area, cell, knownProps, (node, prop, index) => {
    const row = Math.floor(index / columns);
    const cellsInRow = Math.min(columns, knownProps.length - row * columns);
    const step = side + CELL_GAP;
    node.setPosition(((index % columns) - (cellsInRow - 1) / 2) * step, ((rows - 1) / 2 - row) * step);
    showItem(fieldsOf(node, cell), prop);
  });
}

/** Returns the number of columns with which the cells are largest, and their side length. */
export function bestGrid(count: number, { width, height }: { width: number; height: number }) {
  const sideOf = (columns: number) => {
    const rows = Math.ceil(count / columns);
    return Math.floor(
      Math.min(MAX_CELL_SIDE, (width + CELL_GAP) / columns - CELL_GAP, (height + CELL_GAP) / rows - CELL_GAP),
    );
  };
  const layouts = Array.from({ length: Math.max(count, 1) }, (_, index) => ({
    columns: index + 1,
    side: sideOf(index + 1),
  }));
  return layouts.reduce((best, option) => (option.side > best.side ? option : best));
}

function showItem({ reward, btn_look }: FieldsOf<ReturnType<typeof createCell>>, prop: Prop): void {
  const item = D.itemList[prop.prop_id]!;
  const dress = dressOf(item);
  showReward(reward, prop);
  UIEventListener.Get(reward).Click(() => showItemTip(prop.prop_id, reward));
  btn_look.active = !!dress?.dressPrefab && isPreviewed(dress);
  UIEventListener.Get(btn_look).Click(() => previewDress(item.effectParameter!));
}
