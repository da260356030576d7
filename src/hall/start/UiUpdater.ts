import { GClipboard, kPassphrase } from '../../core/config/GClipboard.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { report } from '../../core/events/report.ts';
import { clock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { askToRestart, canLeave, restart } from '../../net/askToRestart.ts';
import { UNDER_MAINTENANCE } from '../../net/askToRetry.ts';
import { showQuestion } from '../../net/questions.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { colorBackdrop, group, image, screen, text, title } from '../../ui/kit/elements/basic.ts';
import { btn, roundBtn } from '../../ui/kit/elements/buttons.ts';
import { progress } from '../../ui/kit/elements/inputs.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { scroll } from '../../ui/kit/elements/scroll.ts';
import { card, panel } from '../../ui/kit/elements/surfaces.ts';
import { web } from '../../ui/kit/elements/web.ts';
import { INK } from '../../ui/kit/palette.ts';
import type { ControlRecord } from './ControlData.ts';
import { openPage } from './openPage.ts';
import type { UpdateProgress } from './Updater.ts';
import { UpdaterHelper, type UpdateScreen } from './UpdaterHelper.ts';
import { maintenanceAddress } from './updateCheck.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    on_update_over: [version?: string];
  }
}

const progressStyle = { color: INK.cream, outline: '#1C0D2B', outlineWidth: 4, fontSize: 22 } as const;
const testButtonStyle = { size: [150, 54], fontSize: 22, color: 'paper' } as const;

/** Buttons with which developers try out what the screen looks like in each situation, by the name of their node. */
const TEST_BUTTONS: Record<string, { label: string; onTap: (screen: UiUpdater) => void }> =
  import.meta.env?.MODE === 'production'
    ? {}
    : {
        'btnControlFailed@': { label: '总控失败', onTap: (screen) => screen.onGetConfigFailed('测试总控失败') },
        'btnServerMaintain@': { label: '停服维护', onTap: (screen) => screen.onServerMaintain(maintenanceAddress(1)) },
        'btnForceUpdate@': { label: '强制更新', onTap: (screen) => screen.onForceUpdate({}) },
        'btnPrepareUpdate@': { label: '准备更新', onTap: () => log.info('update prepared') },
        'btnStartUpdate@': { label: '开始更新', onTap: (screen) => screen.onStartUpdate(null) },
        'btnUpdateProgress@': { label: '更新进度', onTap: (screen) => screen.updateProgress(screen._tempProgress) },
        'btnUpdateFailed@': { label: '更新失败', onTap: (screen) => screen.onUpdateFailed() },
        'btnUpdateSuccess@': { label: '更新成功', onTap: (screen) => screen.onUpdateSuccess() },
      };

const layout = screen({
  name: title('游戏大厅', { fontSize: 110, at: [0, 104], spacing: 6 }),
  'bg_hotRoot@': card(
    { at: [0, -70], size: [620, 190], hidden: true },
    {
      'hot_title@Label': text('', { at: [0, 66], weight: 700 }),
      notes: scroll(
        { at: [0, -18], size: [580, 128], flow: 0 },
        { 'hot_desc@Label': text('', { size: [556, 30], fit: 'wrap', align: 'left', fontSize: 20 }) },
      ),
    },
  ),
  'jump_label@Label': text('正在检查更新', { ...progressStyle, at: [0, -196] }),
  'progressbar@ProgressBar': progress({ at: [0, -240], size: [620, 24], hidden: true }),
  'speed@Label': text('', { ...progressStyle, at: [-212, -276], hidden: true }),
  'downloaded@Label': text('', { ...progressStyle, at: [-20, -276], anchor: [1, 0.5], hidden: true }),
  'total@Label': text('', { ...progressStyle, at: [-20, -276], anchor: [0, 0.5], hidden: true }),
  'percent@Label': text('', { ...progressStyle, at: [226, -276], hidden: true }),
  'bg_forceRoot@': panel(
    { size: [700, 460], title: '', hidden: true },
    {
      'force_title@Label': title('', { at: [0, 192], fontSize: 38 }),
      notes: scroll(
        { at: [0, 10], size: [620, 240], flow: 0 },
        { 'force_desc@Label': text('', { size: [590, 30], fit: 'wrap', align: 'left' }) },
      ),
      'btnForceNo@': btn('退出', { color: 'jade', at: [-120, -160], size: [200, 68] }),
      'btnForceOk@': btn('更新', { at: [120, -160], size: [200, 68] }),
    },
  ),
  'bg_root@': group(
    { size: [1280, 720], hidden: true },
    {
      ground: colorBackdrop('#120A26'),
      emblem: image('art://mark-emblem', { at: [0, 130], size: [150, 150] }),
      notice: text(UNDER_MAINTENANCE, { color: INK.cream, fontSize: 40 }),
      'webView@WebView': web({ at: [0, 50], size: [1100, 580] }),
      'btnAgain@': btn('重试', { at: [0, -300], size: [220, 72] }),
    },
  ),
  'btnList@': autoLayout(
    { at: [-550, 0], hidden: true, layout: { kind: 'column', spacingY: 6 } },
    Object.fromEntries(Object.entries(TEST_BUTTONS).map(([name, { label }]) => [name, btn(label, testButtonStyle)])),
  ),
  'btnClose@': roundBtn('art://glyph-exit', { edge: { right: 24, top: 24 } }),
});

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiUpdater: UiUpdater;
  }
}

/** Type of the native shell's messages about the download of an app package, and the codes that they contain. */
const PACKAGE_DOWNLOAD = '8001';
const Download = { PROGRESS: '0', NOT_STORED: '1', FAILED: '2' } as const;
/** The `type` of an app package that is downloaded from a web page instead of by the shell. */
const FROM_WEB_PAGE = '1';

const MEGABYTE = 1024 * 1024;
const megabytes = (bytes: number): string => (bytes / MEGABYTE).toFixed(2);

/** Screen at every start that shows the result of the update check and the progress of a download. */
@window('hall_start://UiUpdater', layout)
export class UiUpdater extends formOf(layout) implements UpdateScreen {
  private _startTime = 0;
  private _forceUpdateInfo: ControlRecord = {};
  private hasStarted = false;
  /** Shown when a developer taps the test button for progress. */
  readonly _tempProgress: UpdateProgress = {
    percent: 0,
    downloadedFiles: 0,
    downloadedBytes: 0,
    totalFiles: 10,
    totalBytes: 1000,
  };

  override reload(): void {
    if (this.hasStarted) return;

    this.hasStarted = true;

    this.btnList.active = env.testBuild && GClipboard.passphrase(kPassphrase.Log) !== undefined;
    for (const button of this.btnList.children) {
      UIEventListener.Get(button).Click(() => TEST_BUTTONS[button.name]?.onTap(this));
    }

    this.btnClose.active = canLeave();
    UIEventListener.Get(this.btnClose).Click(() => {
      log.info('关闭游戏');
      quitGame();
    });

    const preset = (globalThis as { dovControl?: ControlRecord }).dovControl;
    void new UpdaterHelper('hall', this).start(preset);
  }

  onGetConfigFailed(suffix: string): void {
    report('hotupdate_fail1');
    const message = `当前网络不稳定,请稍后再试${suffix}`;
    const cancel = canLeave() ? '取消' : undefined;
    showQuestion({ title: '更新失败', message, ok: '确定', cancel }, restart, quitGame);

    // With a suffix, the start continues behind the dialog, so the player may close it.
    const isStartContinuing = suffix !== '';
    if (isStartContinuing) hub.uiManager.getUiFrm('UiHallTip', (tip) => tip.setCloseBtnShow(true));
  }

  onServerMaintain(page: string): void {
    this.bg_root.active = true;
    // Hide the page if it fails to load, so that the notice behind it becomes visible.
    this.webView.failed.on(() => {
      this.webView.node.active = false;
    });

    this.webView.url = page;
    UIEventListener.Get(this.btnAgain).Click(restart);
  }

  onForceUpdate(description: ControlRecord): void {
    this._forceUpdateInfo = description;
    if (env.os === 'ios') this.showIosForceDesc(description);
    else this.showForceUpdate();
  }

  private showIosForceDesc({ title: heading, des, type, url }: ControlRecord): void {
    this.bg_forceRoot.active = true;
    this.force_title.text = `${heading ?? ''}`;
    this.force_desc.text = joinLines(des);
    UIEventListener.Get(this.btnForceOk).Click(() => {
      if (type === FROM_WEB_PAGE) openPage(url);
      else hub.GSdkHelper.gotoAppStore();
    });
    UIEventListener.Get(this.btnForceNo).Click(quitGame);
  }

  private showForceUpdate(): void {
    showQuestion(
      { title: '发现新版本', message: '检测到新版本', ok: '更新', cancel: '退出' },
      () => this.downloadPackage(),
      quitGame,
    );
  }

  private downloadPackage(): void {
    const { type, url, md5 } = this._forceUpdateInfo;
    this.showDownload();
    if (type === FROM_WEB_PAGE) openPage(url);
    else hub.GSdkHelper.downloadGame({ url: `${url}`, md5code: `${md5}` });
  }

  /** Handles the native shell's messages about the download of an app package. */
  @listen_method(EventName.on_platform_msg)
  onPlatformMsg({ type, code, data }: { type: string; code: string; data?: ControlRecord }): void {
    if (type !== PACKAGE_DOWNLOAD) return;

    switch (code) {
      case Download.PROGRESS:
        this.updateProgress(packageProgress(data));
        break;
      case Download.NOT_STORED:
        this.askForStoragePermission();
        break;
      case Download.FAILED:
        showQuestion({ title: '更新失败', message: '网络异常,请确认开启网络后重试', ok: '确定' }, () => {
          this.downloadPackage();
        });
    }
  }

  /** Asks the player to allow storage, opens the device's settings for that, and offers the update again. */
  private askForStoragePermission(): void {
    showQuestion({ title: '更新失败', message: '下载失败，请打开应用存储权限后重试', ok: '确认' }, () => {
      hub.GSdkHelper.openSetting();
      this.showForceUpdate();
    });
  }

  onStartUpdate(description: ControlRecord | null): void {
    this.showDownload();
    this.hot_title.text = `${description?.title ?? ''}`;
    this.hot_desc.text = joinLines(description?.des);
    // The operators don't write notes for every version.
    this.bg_hotRoot.active = this.hot_title.text !== '' || this.hot_desc.text !== '';
    report('hotupdate_start1');
  }

  updateProgress({ percent, downloadedBytes, totalBytes }: UpdateProgress): void {
    const seconds = (clock.now() - this._startTime) / 1000;
    const bytesPerSecond = seconds > 0 ? downloadedBytes / seconds : 0;

    this.progressbar.progress = percent;
    this.speed.text = `${megabytes(bytesPerSecond)} 兆/秒`;
    this.downloaded.text = `${megabytes(downloadedBytes)}兆`;
    this.total.text = `/${megabytes(totalBytes)}兆`;
    this.percent.text = `${(100 * percent).toFixed(2)}%`;
  }

  onUpdateFailed(): void {
    report('hotupdate_fail1');
    askToRestart('更新失败', '网络异常,请确认开启网络后重试');
  }

  onUpdateSuccess(): void {
    this.progressbar.progress = 1;
    report('hotupdate_suc1');
  }

  onUpdateOver(isUpdated: boolean): void {
    if (isUpdated) this.scheduleOnce(restart);
    else eventMananger.sendEvent(EventName.on_update_over);
  }

  /** Shows an empty bar. The labels below it stay empty until the first progress report. */
  private showDownload(): void {
    this._startTime = clock.now();
    this.jump_label.text = '正在下载资源...';
    this.progressbar.progress = 0;
    this.progressbar.node.active = true;

    // The labels may still show the progress of a failed download.
    for (const label of [this.speed, this.downloaded, this.total, this.percent]) {
      label.text = '';
      label.node.active = true;
    }
  }
}

/**
 * Reads the shell's message about a package download. It contains the progress in percent and the size in megabytes.
 */
function packageProgress(data: ControlRecord | undefined): UpdateProgress {
  const percent = Number(data?.downporgress) / 100 || 0;
  const totalBytes = (Number(data?.size) || 0) * MEGABYTE;
  return { percent, downloadedBytes: totalBytes * percent, totalBytes, downloadedFiles: 0, totalFiles: 1 };
}

const quitGame = () => hub.loginService.exitGame();
const joinLines = (lines: unknown): string => (Array.isArray(lines) ? lines.join('\n') : '');
