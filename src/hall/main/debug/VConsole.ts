import { app } from '../../../engine/app.ts';
import { clock } from '../../../engine/clock.ts';
import { env } from '../../../engine/env.ts';
import { Node } from '../../../engine/Node.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import type { CConsole } from './CConsole.ts';
import type { LogEntry } from './logText.ts';

declare module '../../../hub.ts' {
  interface Hub {
    vConsole: VConsole;
  }
}

/** Console methods in the order of their log levels, which start at 0. */
const OUTPUTS = ['info', 'log', 'warn', 'error'] as const;

/** Name of the node that contains the console. */
const CANVAS = 'Canvas_vconsole';

/** Records the console output and shows it in a panel, for devices without a console. */
export class VConsole {
  readonly MAX_LOGS = 200;
  /** The recorded console lines, with the oldest first. */
  readonly memory: LogEntry[] = [];
  isLogShowing = false;
  logView: CConsole | null = null;

  /** Starts recording and opens the panel. Only works in test builds, because players must not see the console. */
  show(_inGame = true): void {
    if (!env.testBuild || this.isLogShowing) return;
    this.isLogShowing = true;
    for (const [level, name] of OUTPUTS.entries()) this.captureOutput(name, level);
    void this.openPanel();
  }

  /** Returns the recorded console lines. Used by tests. */
  getLogs(): LogEntry[] {
    return this.memory;
  }

  clearLog(): void {
    this.memory.length = 0;
    this.logView?.updateView();
  }

  /** Replaces a method of the console by one that also records what is written. */
  private captureOutput(name: (typeof OUTPUTS)[number], level: number): void {
    const originalWrite = console[name].bind(console);
    console[name] = (first?: unknown, ...rest: unknown[]) => {
      originalWrite(first, ...rest);
      this.record([level, clock.now(), first, rest]);
    };
  }

  /** Adds a console line to the panel. A full panel is emptied. */
  private record(entry: LogEntry): void {
    this.memory.push(entry);
    const isFull = this.memory.length >= this.MAX_LOGS;
    if (isFull) this.memory.length = 0;
    this.logView?.updateView();
  }

  private async openPanel(): Promise<void> {
    const layout = await hub.assetHelper.load_res('ui_console://uiConsole', 'prefab');
    if (!layout) return;
    const canvas = app.persistent.child(CANVAS) ?? app.persistent.add(new Node(CANVAS));
    transformOf(canvas);
    this.logView = buildNode(layout, 'uiConsole', canvas).addComponent<CConsole>('CConsole');
  }
}
