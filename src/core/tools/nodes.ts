import { app } from '../../engine/app.ts';
import { Component } from '../../engine/Component.ts';
import type { Node } from '../../engine/Node.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';

/** Marks the node of an element that keeps its fields to itself. */
export class FieldOwner extends Component {}

/**
 * Gives `out` a field for each node from `root` down whose name contains an "@": for "root@" the node itself, for
 * "txt_cost@Label" its component of that name. Fields inside a `FieldOwner` are left out.
 */
export function autoBind<T extends object>(root: Node, out: T): T {
  bindNode(root, out as Record<string, unknown>);
  for (const child of root.children) {
    if (child.component(FieldOwner)) bindNode(child, out as Record<string, unknown>);
    else autoBind(child, out);
  }
  return out;
}

function bindNode(node: Node, fields: Record<string, unknown>): void {
  const hasFieldName = node.name.indexOf('@') > 0;
  if (!hasFieldName) return;

  const [field, componentName] = node.name.split('@') as [string, string];
  fields[field] = componentName ? node.component(componentName) : node;
}

/** Scales a background that is as large as the design size, so that it covers its parent. */
export function resetScaleToParentNode(node: Node): void {
  if (!node.parent) return;
  const { width, height } = transformOf(node.parent);
  const scale = Math.max(width / app.design.width, height / app.design.height);
  node.setScale(scale, scale, 1);
}
