import { AppConfig } from '../../core/config/AppConfig.ts';
import { configHelper } from '../../core/config/ConfigHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { offerRestartIfSlow } from '../../net/askToRestart.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen, text, title } from '../../ui/kit/elements/basic.ts';
import { progress } from '../../ui/kit/elements/inputs.ts';
import { INK } from '../../ui/kit/palette.ts';
import { nextProgress } from '../../ui/util/nextProgress.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    on_load_remote_config_over: [failedCount: number];
  }
}

const layout = screen({
  name: title('游戏大厅', { fontSize: 110, at: [0, 104], spacing: 6 }),
  'jump_label@Label': text('', { color: INK.cream, outline: '#1C0D2B', outlineWidth: 4, at: [0, -196] }),
  'progressbar@ProgressBar': progress({ at: [0, -240], size: [620, 24] }),
  'percent@Label': text('', { color: INK.cream, outline: '#1C0D2B', outlineWidth: 4, at: [0, -276], fontSize: 20 }),
});

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiPreload: UiPreload;
  }
}

const MAX_DOTS = 3;

/** Loads the configuration tables and shows the progress. */
@window('hall_start://UiPreload', layout)
export class UiPreload extends formOf(layout) {
  private hasStarted = false;
  /** How much of the bar is filled, from 0 to 1. */
  private progress = 0;

  override reload(): void {
    // While the tables load, dots are added to the text one by one, and removed again once there are three.
    let dotCount = 0;
    const showDots = () => {
      this.jump_label.text = `正在加载资源${'.'.repeat(dotCount)}`;
      dotCount = (dotCount + 1) % (MAX_DOTS + 1);
    };

    showDots();
    this.schedule(showDots, 0.3);

    // The tables are only loaded once, even if the window is opened again.
    if (this.hasStarted) return;

    this.hasStarted = true;
    this.showProgress(0);

    const tables = configHelper.load_bundle_config(
      AppConfig.ApkID,
      (loadedCount, totalCount) => this.on_load_config_progress(loadedCount, totalCount),
      (failedCount) => this.on_load_config_complete(failedCount),
    );
    void offerRestartIfSlow(tables);
  }

  /**
   * Moves the bar a little in every frame. If the server sends all tables in one file, none is counted as loaded until
   * the whole file has arrived.
   */
  override update(seconds: number): void {
    this.showProgress(nextProgress(this.progress, seconds));
  }

  on_load_config_progress(loadedCount: number, totalCount: number): void {
    this.showProgress(loadedCount / totalCount);
  }

  /** Fills the bar up to this share, from 0 to 1, unless more of it is already filled. */
  private showProgress(progress: number): void {
    this.progress = Math.max(this.progress, progress);
    this.progressbar.progress = this.progress;
    this.percent.text = `${(100 * this.progress).toFixed(2)}%`;
  }

  on_load_config_complete(failedCount: number): void {
    eventMananger.sendEvent(EventName.on_load_remote_config_over, failedCount);
  }
}
