import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import { hub } from '../../hub.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import type { MjSoundBase } from '../client/MjSoundBase.ts';
import { mjTools } from '../mjTools.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { common } from '../protocol/common.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { BRIEF_SECONDS, scoreLayout, uigamegoldscore } from '../screens/uigamegoldscore.ts';
import { isPlainName } from '../screens/winSigns.ts';
import { parsePaymentItems, WIN } from './flow.ts';
import { flowData } from './flowData.ts';
import { kindsToAnnounce, PLAIN_WIN } from './winKinds.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigamehzxlHuType: uigamehzxlHuType;
  }
}

/** How long several wins at once are shown, in seconds. */
const MULTI_WIN_TIME = 1;
/** How far names next to players are below the sign of their win. */
const NAME_OFFSET = 100;

/** Some tables report that a win has reached the cap, which is shown instead of its patterns. */
type Effects = MessageOf<typeof common.WIN_EFFECTS> & { isPoFeng?: number };

/** Announces what a player has won with, and later shows the coins for it, in the middle of a running hand. */
@window('ui_hzxl://uigamehzxlHuType', scoreLayout)
export class uigamehzxlHuType extends uigamegoldscore {
  async showEffects({ texiao, site, isPoFeng, isZhan }: Effects): Promise<void> {
    const main = hub.uiManager.get_loaded_ui('UiGameMain');
    const sound = globalData.gameSound as MjSoundBase | undefined;
    const winners = [...texiao.keys()].filter((seat) => texiao[seat]!.idxArr.length);
    if (!isPoFeng && (winners.length > 1 || site > 0)) {
      if (site > 0) void main?.show_sign(mjTools.site_2_index(site - 1), 'yipaoduoxiang');
      for (const seat of winners) {
        void main?.show_oper(mjTools.site_2_index(seat), Opt_Enum_MJ.OPT_HU);
        sound?.playHutypeSound(seat, '');
      }
      await this.wait(MULTI_WIN_TIME);
      return;
    }
    const isCurrent = this.trackOpening('call');
    const specialName = isPoFeng ? '封顶' : isZhan ? '绝杀' : '';
    if (specialName) {
      if (winners.length) sound?.playHutypeSound(winners[0]!, specialName);
      await this.announceName(specialName, true);
    }
    const { winKinds } = tableData(flowData);
    for (const seat of specialName ? [] : winners) {
      const isOwn = seat === globalData.mySite;
      const announcedKinds = kindsToAnnounce(texiao[seat]!.idxArr, winKinds);
      // Nothing is shown for a plain hand, but its name is spoken, because it may be the only announcement of the win.
      if (!announcedKinds.length) sound?.playHutypeSound(seat, PLAIN_WIN);
      for (const { name, level } of announcedKinds) {
        sound?.playHutypeSound(seat, name);
        this.placeAnnouncement(isOwn || level === 3 ? undefined : seat, NAME_OFFSET);
        if (level === 1) await this.announceName(name, false, BRIEF_SECONDS);
        else if (!level && isPlainName(name)) await this.showNameAtSeats([seat], name);
        else await this.announceName(name, isOwn || level === 3);
        if (!isCurrent()) return;
      }
    }
    // The announcement ends now, because the coins may take a while: a card may be turned over first, or a player may
    // be slow.
    if (isCurrent()) this.hideAnnouncedName();
  }

  /** The coins end an announcement that is still running. */
  override reload(): void {
    this.trackOpening('call');
    super.reload();
  }

  /** Leaves out the names of wins, because they have already been announced before their coins. */
  override showHuType({ extradata, players }: HandScores): Promise<void> {
    const names = parsePaymentItems(extradata).map(({ detail, hu_type }) => (hu_type === WIN ? '' : detail));
    return super.showHuType({ extradata: names.join(), players });
  }
}
