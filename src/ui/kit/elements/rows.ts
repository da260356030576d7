import type { Node } from '../../../engine/Node.ts';
import { Layout } from '../../../engine/widgets/Layout.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import {
  addKids,
  buildNode,
  type Checked,
  type Element,
  type Fields,
  type Kids,
  type NodeProps,
  withOwnFields,
} from '../layout.ts';
import { element } from './basic.ts';

interface LineOptions extends NodeProps {
  gap?: number;
  align?: 'start' | 'middle' | 'end';
}

type Holder<K> = Element<'UITransform', Fields<K>>;

/**
 * Places its children side by side when it is created. Later changes don't arrange them again, so windows can move
 * them.
 */
export function row<K extends Kids>(options: LineOptions, kids: K & Checked<K>): Holder<K> {
  return buildArranged(options, { kind: 'row', spacingX: options.gap ?? 12, align: options.align ?? 'middle' }, kids);
}

/** Places its children below each other when it is created. Later changes don't arrange them again. */
export function col<K extends Kids>(options: LineOptions, kids: K & Checked<K>): Holder<K> {
  return buildArranged(
    options,
    { kind: 'column', spacingY: options.gap ?? 12, align: options.align ?? 'middle' },
    kids,
  );
}

/** Places its children in rows as wide as the element when it is created. Later changes don't arrange them again. */
export function grid<K extends Kids>(options: LineOptions, kids: K & Checked<K>): Holder<K> {
  const gap = options.gap ?? 12;
  return buildArranged(options, { kind: 'grid', spacingX: gap, spacingY: gap }, kids);
}

/** Arranges the children once. `fields` says how. */
function buildArranged(options: LineOptions, fields: Partial<Layout>, kids: Kids): Element<'UITransform', any> {
  return element(options, (node) => {
    addKids(node, kids);

    const fitsContent = !options.size || fields.kind === 'grid';
    const layout = node.addComponent(Layout, { ...fields, fit: fitsContent });
    layout.arrange();
    // Without the component, later changes don't arrange the children again.
    layout.destroy();
  });
}

type AutoLayoutOptions = Partial<Pick<Layout, 'kind' | 'spacingX' | 'spacingY' | 'padding' | 'fit' | 'room' | 'align'>>;

/** A row, column or grid that stays in order when children are added, removed, hidden or resized. */
export function autoLayout<K extends Kids>(
  options: NodeProps & { layout: AutoLayoutOptions },
  kids: K & Checked<K>,
): Element<'Layout' | 'UITransform', Fields<K>> {
  return element<'Layout', Fields<K>>(options, (node) => {
    addKids(node, kids);
    node.addComponent(Layout, options.layout).arrange();
  });
}

/**
 * Creates children named "0", "1" and so on. They aren't listed in an object like other children, because JavaScript
 * moves keys that are numbers to the front. With `from`, the names start at another number, and `step` is the distance
 * from each child to the next. Each child keeps its fields to itself; `fieldsOf` returns them.
 */
export function numberedKids(
  count: number,
  create: (index: number) => Element<any, any>,
  options: NodeProps & { step?: readonly [x: number, y: number]; from?: number; layout?: AutoLayoutOptions } = {},
): Element<'UITransform'> {
  const { step = [0, 0], from = 0 } = options;
  const [stepX, stepY] = step;
  return element(options, (node: Node) => {
    transformOf(node);

    for (let i = 0; i < count; i++) {
      const kid = buildNode(withOwnFields(create(i)), `${from + i}`, node);
      kid.setPosition(kid.x + stepX * i, kid.y + stepY * i);
    }

    if (options.layout) node.addComponent(Layout, options.layout).arrange();
  });
}
