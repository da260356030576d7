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
  /** Points that follow every change of this one. */
  redPointIds?: (number | string)[] | null;
  /** The form, and its field, that hold the dot. */
  uiName?: string | null;
  nodeName?: string | null;
  /** "number" also shows the count. */
  nodeType?: string | null;
  /** The push and the value in it that carry the count. */
  moduleId?: number | null;
  protoName?: string | null;
  /** The change that an event makes. */
  events?: Record<string, number> | null;
}

/** One red point: its count and the dots that show it. */
export class RedPointData {
  num = 0;
  redPointIds: (number | string)[];
  private readonly dots = new Set<Node>();

  constructor(readonly info: RedPointRow) {
    this.redPointIds = info.redPointIds ?? [];
  }

  /** Never below 0; gives the change that was really applied. */
  setChangeNum(change: number): number {
    if (!Number.isFinite(change)) return 0;
    const before = this.num;
    this.num = Math.max(0, before + change);
    this.refreshShow();
    return this.num - before;
  }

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

  refreshShow(): void {
    for (const dot of this.dots) {
      if (!dot.isValid) {
        this.dots.delete(dot);
        continue;
      }
      dot.active = this.num > 0;
      const text = this.info.nodeType === 'number' && dot.child('number')?.component(Label);
      if (text) showCount(dot, text, `${this.num}`);
    }
  }
}
