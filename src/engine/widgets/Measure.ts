import { Component } from '../Component.ts';
import { clamp } from '../math.ts';

/** Base of the components that show a progress from 0 to 1. */
export abstract class Measure extends Component {
  private progressValue = 0;

  get progress(): number {
    return this.progressValue;
  }

  set progress(progress: number) {
    this.progressValue = clamp(progress || 0, 0, 1);
    this.show();
  }

  override copiedFields(): Record<string, unknown> {
    return { ...super.copiedFields(), progress: this.progressValue };
  }

  override onLoad(): void {
    this.show();
  }

  /** Makes the picture match the progress. */
  protected abstract show(): void;
}
