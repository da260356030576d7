import type { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { showCount } from './showCount.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    redPoint: RedPointRow;
  }
}

export interface RedPointRow {
  id: number | string;
  /** Ids of the red points whose counts change together with this one. */
  redPointIds?: (number | string)[] | null;
  /** The form that contains the red dot, and the name of the form's field for it. */
  uiName?: string | null;
  nodeName?: string | null;
  /** If this is "number", the red dot also shows the count. */
  nodeType?: string | null;
  /** Module of the push message that contains the count, and the name of the value in it. */
  moduleId?: number | null;
  protoName?: string | null;
  /** How much each event changes the count of the red point. */
  events?: Record<string, number> | null;
}

/** A single red point: its count, and the dots that show it. */
export class RedPointData {
  num = 0;
  redPointIds: (number | string)[];
  private readonly dots = new Set<Node>();

  constructor(readonly info: RedPointRow) {
    this.redPointIds = info.redPointIds ?? [];
  }

  /** Changes the count, which never falls below 0. Returns the change that was actually applied. */
  setChangeNum(change: number): number {
    if (!Number.isFinite(change)) return 0;

    const previous = this.num;
    this.num = Math.max(0, previous + change);
    this.refreshShow();

    return this.num - previous;
  }

  /** Shows this red point at another node. */
  setNode(node: Node): void {
    this.dots.add(node);
    this.refreshShow();
  }

  removeNode(node: Node): void {
    this.dots.delete(node);
  }

  resetNum(): void {
    this.num = 0;
    this.refreshShow();
  }

  /** Updates all dots that show this red point, and forgets those whose windows no longer exist. */
  refreshShow(): void {
    const showsNumber = this.info.nodeType === 'number';

    for (const dot of this.dots) {
      if (!dot.isValid) {
        this.dots.delete(dot);
        continue;
      }

      dot.active = this.num > 0;
      const label = showsNumber ? dot.child('number')?.component(Label) : null;
      if (label) showCount(dot, label, `${this.num}`);
    }
  }
}
