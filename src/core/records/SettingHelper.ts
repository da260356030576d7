import { eventMananger } from '../events/EventMananger.ts';
import { EventName } from '../events/EventName.ts';
import { DataHelper } from './DataHelper.ts';
import { cacheable, watchable } from './watchable.ts';

declare module '../events/Events.ts' {
  interface Events {
    on_setting_change: [key: string, oldValue: unknown, newValue: unknown];
  }
}

/** The player's settings on this device. Every change is announced with name, old and new value. */
@watchable
export class SettingHelper extends DataHelper {
  static customName = 'SettingHelper';

  @cacheable game_music = true;
  @cacheable game_sound = true;
  /** Whether to draw 60 frames a second. The app turns this on again whenever it is turned off. */
  @cacheable frame_rate = false;
  /** Whether a second tap discards the tile that the first one has raised. */
  @cacheable chupai_click = true;
  @cacheable use_shadow = true;
  /** Colors of desk and tile backs, by index. */
  @cacheable desk_select = 0;
  @cacheable pai_select = 0;
  /** Id of the account to which the colors of desk and tile backs belong. */
  @cacheable style_owner = 0;
  /** Tile faces are small if this is 0, or if `paimian_select` is false. Use `hasLargeFaces` to read and set both. */
  @cacheable paimian_select_new = 1;
  @cacheable paimian_select = true;
  /** Whether to use dialect voices, in games that have them. */
  @cacheable use_fangyan = true;
  /** Voices: 0 female, 1 male. */
  @cacheable shengdao = 0;
  /** Whether to show other players' discards enlarged. */
  @cacheable chupaifangda = false;
  @cacheable show_shou = false;
  /**
   * JSON list of the games for which the player creates friend rooms, by id. If it is empty, the first available games
   * are offered.
   */
  @cacheable bfGameList = '[]';
  /**
   * JSON lists of popups that the player has already seen, such as the rules of a game: in the hall, when selecting a
   * room, and in games.
   */
  @cacheable goldPopUi = '[]';
  @cacheable clickRoomPopUi = '[]';
  @cacheable gamePopUi = '[]';
  /** Whether the camera moves for big wins. Not stored, so it is on again after a restart. */
  deskCameraAni = true;
  @cacheable hupai_zhendong = false;
  /** Skin of the hall's scene. */
  @cacheable eff_hall = 800000;

  /** Whether tile faces are large. Both the hall and the table have a switch for this. */
  get hasLargeFaces(): boolean {
    return this.paimian_select && this.paimian_select_new !== 0;
  }

  set hasLargeFaces(isOn: boolean) {
    this.paimian_select = isOn;
    this.paimian_select_new = isOn ? 1 : 0;
  }

  override dataChanged(field: string, oldValue: unknown, value: unknown): void {
    eventMananger.sendEvent(EventName.on_setting_change, field, oldValue, value);
  }
}

export const settingHelper = new SettingHelper();
