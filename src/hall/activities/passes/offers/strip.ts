import type { Prop } from '../../../../core/wire/Prop.ts';
import type { ScrollView } from '../../../../engine/widgets/ScrollView.ts';
import { transformOf } from '../../../../engine/widgets/UITransform.ts';
import { element, group, image, text } from '../../../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { fitToRow, scroll } from '../../../../ui/kit/elements/scroll.ts';
import { type FieldsOf, fieldsOf, type NodeProps, withOwnFields } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { tray as traySkin } from '../../../../ui/kit/skins/panels.ts';
import { showPrizes } from '../track/prizes.ts';

const INSET = 10;
/** The space above and below the rewards. */
const MARGIN_Y = 14;

interface StripOptions extends NodeProps {
  size: readonly [width: number, height: number];
  /** Text that is shown if there are no rewards. */
  empty?: string;
}

/** Rewards next to each other on a tray: centered if there is enough space, otherwise scrollable. */
export const rewardStrip = withOwnFields(({ empty = '', ...place }: StripOptions) => {
  const [width, height] = place.size;
  const view = scroll(
    { size: [width - 2 * INSET, height], horizontal: true },
    { 'row@': autoLayout({ layout: { spacingX: 10 } }, {}) },
  );
  const note = group({}, { 'empty@': text(empty, { color: INK.faded }) });

  return element<'ScrollView', FieldsOf<typeof view> & FieldsOf<typeof note>>(place, (node) => {
    image(traySkin(), { size: [width, height] }).build(node);
    view.build(node);
    note.build(node);
  });
});

/** Shows these rewards on the tray, starting with the first one. */
export function showRewardStrip(view: ScrollView, props: readonly Prop[]): void {
  const content = view.content!;
  const { row, empty } = fieldsOf(view.node, rewardStrip);
  const trayHeight = transformOf(content.parent!).height;
  const rewardSize = trayHeight - 2 * MARGIN_Y;

  empty.active = !props.length;
  showPrizes(row, props, {}, rewardSize);
  fitToRow(view, row);
  row.x = transformOf(content).width / 2;
  view.scrollTo({ x: 0 });
}
