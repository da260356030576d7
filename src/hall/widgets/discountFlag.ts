import { group, image, text, withComponent } from '../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { type Element, fieldsOf, type NodeProps, withOwnFields } from '../../ui/kit/layout.ts';
import { flagRibbon } from '../../ui/kit/skins/parts.ts';
import { DiscountComp } from './DiscountComp.ts';

/** Default text style, for windows that set no font sizes. */
const textStyle = { fontSize: 26, weight: 700, color: '#ffffff', outline: '#3a0410', outlineWidth: 5 } as const;

/** A ribbon with a discount, such as "8折". Its text is set through its `DiscountComp`. */
export function discountFlag(place: NodeProps = {}): Element<'DiscountComp' | 'UITransform'> {
  const ribbon = { at: [0, -4], anchor: [0, 0.5], scale: 1.4 } as const;
  const flag = withOwnFields(
    group(
      { size: [110, 48], anchor: [0, 0.5], ...place },
      {
        'red@': image(flagRibbon('red'), ribbon),
        'gold@': image(flagRibbon('gold'), ribbon),
        'row@Layout': autoLayout(
          { at: [13, 0], size: [80, 40], anchor: [0, 0.5], layout: { kind: 'row', spacingX: 1 } },
          { 'number@Label': text('', textStyle), 'suffix@Label': text('', textStyle) },
        ),
      },
    ),
  );

  return withComponent(flag, 'DiscountComp', DiscountComp, (node) => fieldsOf(node, flag));
}
