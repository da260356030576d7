import { eventMananger } from '../events/EventMananger.ts';
import { EventName } from '../events/EventName.ts';
import { DataHelper } from './DataHelper.ts';
import { cacheable, watchable } from './watchable.ts';

/** The player's settings on this device. Every change is announced with name, old and new value. */
@watchable
export class SettingHelper extends DataHelper {
  static customName = 'SettingHelper';

  @cacheable game_music = true;
  @cacheable game_sound = true;
  /** 60 frames a second. */
  @cacheable frame_rate = false;
  /** A second click discards the tile that the first one raised. */
  @cacheable chupai_click = true;
  @cacheable use_shadow = true;
  /** Colours of desk and tile backs, by index. */
  @cacheable desk_select = 0;
  @cacheable pai_select = 0;
  /** Who chose them. */
  @cacheable style_owner = 0;
  /** 0 for small tile faces. */
  @cacheable paimian_select_new = 1;
  @cacheable paimian_select = true;
  /** Dialect voices, where the game has them. */
  @cacheable use_fangyan = true;
  /** Voices: 0 female, 1 male. */
  @cacheable shengdao = 0;
  /** Shows the others' discards enlarged. */
  @cacheable chupaifangda = false;
  @cacheable show_shou = false;
  /** JSON list of game ids; the empty one stands for the first games of the province. */
  @cacheable bfGameList = '[]';
  /** JSON lists of the rule popups that were already shown: lobby and tables, room entries, within games. */
  @cacheable goldPopUi = '[]';
  @cacheable clickRoomPopUi = '[]';
  @cacheable gamePopUi = '[]';
  /** Camera moves for big wins, until the next start. */
  deskCameraAni = true;
  @cacheable hupai_zhendong = false;
  /** Dress of the hall's scene. */
  @cacheable eff_hall = 800000;

  override dataChanged(field: string, old: unknown, value: unknown): void {
    eventMananger.sendEvent(EventName.on_setting_change, field, old, value);
  }
}

export const settingHelper = new SettingHelper();
