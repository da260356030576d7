import type { Node } from './Node.ts';

/** What has changed about a node since the last frame. */
export const Change = {
  /** position, rotation or scale */
  Place: 1,
  /** which children, or their order */
  Children: 2,
  /** active flag, opacity, tint or layer */
  Shown: 4,
  /** what its components look like */
  Look: 8,
} as const;

/**
 * Gathers the nodes that have changed, for the code that draws them. An unchanged tree costs nothing, and where nothing
 * is drawn (in Node.js) no nodes are gathered.
 */
class Changes {
  /** Counts every visible change. Two equal values mean that the picture is the same. */
  version = 0;
  isGathering = false;
  private nodes: Node[] = [];

  /** Records a change of a node. `change` is a value of `Change`. */
  mark(node: Node, change: number): void {
    if (isVisibleChange(node, change)) this.version++;

    node.subtreeVersion++;
    if (node.parent) node.parent.subtreeVersion++;

    if (!this.isGathering) return;
    // A node that already has pending changes is in the list.
    if (!node.pendingChanges) this.nodes.push(node);
    node.pendingChanges |= change;
  }

  /** Returns the gathered nodes, each of them once. The caller has to clear their `pendingChanges`. */
  take(): Node[] {
    const takenNodes = this.nodes;
    this.nodes = [];
    return takenNodes;
  }
}

export const changes = new Changes();

/** Whether a change requires a new frame. Changes in a hidden window don't. */
function isVisibleChange(node: Node, change: number): boolean {
  if (node.activeInTree) return true;

  // A node that is just being shown isn't in the active tree yet, so its parent decides.
  const mayBeAppearing = (change & Change.Shown) !== 0;
  return mayBeAppearing && (node.parent?.activeInTree ?? true);
}
