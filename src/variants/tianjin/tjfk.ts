import { dovTools } from '../../core/tools/DovTools.ts';
import type { WinValue } from '../../core/wire/hall/coinRooms.ts';
import { hub } from '../../hub.ts';
import { mahjongSteps } from '../../table/client/mahjongSteps.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { type SeatMarks, withPerHandFields } from '../../table/client/mjDataBase.ts';
import type { Option } from '../../table/client/offer.ts';
import { restoreWild } from '../../table/client/restore.ts';
import { defineSteps, storeInData } from '../../table/client/steps.ts';
import { mjTools } from '../../table/mjTools.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { tjfk as messages } from './messages.ts';
import { tianjin, tianjinData } from './table.ts';

const perHandFields = {
  /** By seat, the factor for the player's next win. It doubles each time the player passes up a win. */
  fanbei: [1, 1, 1, 1],
  /** How many coins the player would win now; 0 if that isn't known. */
  winValue: 0,
};

class tianjfkData extends withPerHandFields(perHandFields, tianjinData) {
  override readonly showsAdvice = true;

  override seatMarks(seat: Seat): SeatMarks {
    const { badges = [], ...marks } = super.seatMarks(seat);
    const multiplier = this.fanbei[seat] ?? 1;
    if (multiplier <= 1) return { ...marks, badges };
    return { ...marks, badges: [...badges, { words: `x${multiplier}倍`, color: 'gold' }] };
  }

  protected override winMultipliers(seat: Seat): string[] {
    const hasPassedUpWin = this.fanbei[seat]! > 1;
    return hasPassedUpWin ? ['过胡'] : [];
  }

  override buttonNoteOf({ operCode }: Option): string | undefined {
    return operCode === Opt_Enum_MJ.OPT_HU && this.winValue ? `${dovTools.format(this.winValue)}金币` : undefined;
  }
}
const dataOf = (client: mjClientBase) => client.data as tianjfkData;

/** Table where a player who passes up a win gets twice as much for the next one. */
export default tianjin({
  messages,
  data: tianjfkData,
  steps: defineSteps(messages, {
    GUO_HU: {
      // The board stays the same, but replays only show steps that have a `change`.
      change: () => {},
      play: (client, { pSite, flgReconn: isRepeated }) => {
        // After a reconnect, `Reconect_SELF` contains the multiplier, which already includes this move.
        if (isRepeated) return undefined;

        dataOf(client).fanbei[pSite]! *= 2;
        return hub.uiManager.get_loaded_ui('UiGameMain')?.show_sign(mjTools.site_2_index(pSite), 'guohu');
      },
      holdSeconds: 2,
    },
    Reconect_SELF: {
      ...mahjongSteps[messages.Reconect_SELF],
      play: (client, message) => {
        const data = dataOf(client);
        // Before the deal, servers may send an empty list.
        data.fanbei = data.fanbei.map((_, seat) => message.jiabei[seat] || 1);
        restoreWild(client, message);
      },
    },
    winValueChanged: storeInData<tianjfkData, WinValue>(({ real_score = 0 }) => ({
      winValue: real_score,
    })),
  }),
  replaces: { UiGameOper: 'UiGameOperTjfk' },
  details: 'UiGameResult',
});
