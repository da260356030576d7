import type { Node } from './Node.ts';

/** What has changed about a node since the last picture. */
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
 * The nodes that a painter has to look at again. A still tree costs nothing, and without a painter (under Node)
 * nothing is gathered.
 */
class Changes {
  /** Counts every change that can be seen; two equal readings mean the same picture. */
  version = 0;
  gathering = false;
  private nodes: Node[] = [];

  mark(node: Node, what: number): void {
    if (isSeen(node, what)) this.version++;
    node.family++;
    if (node.parent) node.parent.family++;
    if (!this.gathering) return;
    if (!node.changed) this.nodes.push(node);
    node.changed |= what;
  }

  /** Hands over the gathered nodes, each once; whoever takes them clears `changed`. */
  take(): Node[] {
    const taken = this.nodes;
    this.nodes = [];
    return taken;
  }
}

export const changes = new Changes();

/** What moves in a hidden window makes no new picture. A node that is being shown is not in the tree yet. */
function isSeen(node: Node, what: number): boolean {
  return node.activeInTree || ((what & Change.Shown) !== 0 && (node.parent?.activeInTree ?? true));
}
