import type { Node } from './Node.ts';

/** What has changed about a node since the last frame. */
export const Change = {
  /** position, rotation or scale */
  Place: 1,
  /** which children, or their order */
  Children: 2,
  /** active flag, opacity or tint */
  Shown: 4,
  /** what its components look like */
  Look: 8,
} as const;

/**
 * The nodes that a painter has to update. An unchanged tree costs nothing, and without a painter (in Node.js) no nodes
 * are gathered.
 */
class Changes {
  /** Counts every visible change. Two equal values mean that the picture is the same. */
  version = 0;
  gathering = false;
  private nodes: Node[] = [];

  mark(node: Node, what: number): void {
    if (isVisibleChange(node, what)) this.version++;
    node.family++;
    if (node.parent) node.parent.family++;
    if (!this.gathering) return;
    if (!node.changed) this.nodes.push(node);
    node.changed |= what;
  }

  /** Returns the gathered nodes, each of them once. The caller has to clear their `changed`. */
  take(): Node[] {
    const taken = this.nodes;
    this.nodes = [];
    return taken;
  }
}

export const changes = new Changes();

/**
 * Whether a change requires a new frame. Changes in a hidden window don't; a node that is just being shown isn't in the
 * active tree yet, so its parent decides.
 */
function isVisibleChange(node: Node, what: number): boolean {
  return node.activeInTree || ((what & Change.Shown) !== 0 && (node.parent?.activeInTree ?? true));
}
