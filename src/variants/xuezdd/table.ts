import { bloodData, placeOf } from '../../table/blood/bloodData.ts';
import { bloodSteps } from '../../table/blood/bloodSteps.ts';
import { messages } from '../../table/blood/messages.ts';
import { xuezddMjSoundBase } from '../../table/blood/xuezddMjSoundBase.ts';
import type { SeatMarks } from '../../table/client/mjDataBase.ts';
import { mahjong } from '../../table/mahjong.ts';
import type { Seat } from '../../table/protocol/seats.ts';

class xuezddData extends bloodData {
  override seatMarks(site: Seat): SeatMarks {
    return { ...super.seatMarks(site), won: placeOf(this, site) };
  }
}

/** The blood battle: who has won leaves, the others play on. */
export default mahjong({
  messages,
  data: xuezddData,
  steps: bloodSteps,
  voice: xuezddMjSoundBase,
  details: 'UiGamexzResult',
  replay: 'blood',
});
