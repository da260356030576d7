import { AppConfig } from '../../core/config/AppConfig.ts';
import { D, rowsOf } from '../../core/config/D.ts';
import { combineStops } from '../../core/events/combineStops.ts';
import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { EventName, EventUIBase } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { app } from '../../engine/app.ts';
import type { Stop } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import type { PopupContext, UiEvent } from '../../ui/forms/UiFrmBase.ts';
import { ReporterShuShu } from './ReporterShuShu.ts';

declare module '../../hub.ts' {
  interface Hub {
    thinkingHelper: ThinkingHelper;
  }
}
declare module '../../core/config/D.ts' {
  interface Tables {
    shushu: ShushuRow;
  }
}

/** Defines which event of the client, such as a tap in a window, is reported, and under which name. */
interface ShushuRow {
  id: number;
  clientevent: string;
  eventname: string;
  data?: object | null;
}

/**
 * Reports what the player does: events sent by any part of the client, and the window events listed in the
 * configuration table `shushu`.
 */
export class ThinkingHelper {
  /** Null before `init` has run, and if there is no analytics server. Nothing is reported then. */
  private reporter: ReporterShuShu | null = null;
  private readonly rows = new Map<string, ShushuRow>();

  wake(): Stop {
    return combineStops(
      EventHelper.listen(this),
      app.hidden.on(() => this.reporter?.flush()),
    );
  }

  /** Called once the server addresses are known. */
  init(): void {
    if (!AppConfig.HTTPDOT) return;
    this.reporter = new ReporterShuShu();
    this.setProperties();
    this.reporter.track('device_launch', { deviceName: AppConfig.deviceName });
    this.reporter.setTrackFirstEvent('device_first');
  }

  /** From now on, reports belong to the player's account. */
  login(): void {
    this.reporter?.login(String(globalData.myUid));
    this.checkReport('on_sys_login');
  }

  getShushuDistinctId(): string {
    return this.reporter?.getDistinctId() ?? '';
  }

  /** Reports an event of the client if the configuration lists it. */
  checkReport(clientEvent: string, properties: object = {}): void {
    const row = this.rows.get(clientEvent);
    if (row) this.reporter?.track(row.eventname, { ...properties, data: row.data ?? {}, id: row.id });
  }

  /** Sets the properties that are sent with every event. */
  private setProperties(): void {
    const properties: Record<string, unknown> = {
      apk_id: AppConfig.ApkID,
      shell_version: AppConfig.versionCode,
      apk_version: AppConfig.VERSION,
    };

    const { scanchannel } = env.miniGame ? hub.miniGame.getLaunchOptionsSync().query : {};
    if (scanchannel) properties.scanchannel = scanchannel;

    this.reporter?.setSuperProperties(properties);
  }

  /** Called when the configuration tables have loaded. Also reports the start of the game on the mini-game platform. */
  @listen_method(EventName.on_load_bundle_ok)
  on_load_bundle_ok(): void {
    this.rows.clear();
    for (const row of rowsOf(D.shushu)) this.rows.set(row.clientevent, row);

    if (!env.miniGame) return;

    const trackLaunch = (properties?: object) => this.reporter?.track('minigame_launch', properties);
    hub.miniGame.getSystemInfo({
      success: ({ benchmarkLevel }) => trackLaunch({ benchmarkLevel }),
      fail: () => trackLaunch(),
    });
  }

  @listen_method(EventName.on_custom_shushu)
  on_custom_shushu(name: string, properties?: object): void {
    this.reporter?.track(name, properties);
  }

  @listen_method(EventName.on_useronce_shushu)
  on_useronce_shushu(properties: object): void {
    this.reporter?.userSetOnce(properties);
  }

  @listen_method(EventName.on_uibase_event)
  on_uibase_event(...[kind, window, button, context]: UiEvent): void {
    const isClick = kind === EventUIBase.on_ui_click;
    if (isClick) this.checkReport(`${kind}_${window}_${button}`, context ? activityProperties(context) : {});
    else this.checkReport(`${kind}_${window}`);
  }
}

/** Returns why a popup was opened, with the field names of the analytics service. */
function activityProperties({
  act_id = 0,
  act_type = 0,
  curr_pos_id = 0,
  ops_receipt_properties = {},
}: PopupContext): object {
  return { act_id, act_type, act_scene_id: curr_pos_id, '#ops_receipt_properties': ops_receipt_properties };
}
