/*
 * Opens the two report windows with made-up replies, for a win, a loss and a list of hands. Each
 * scene opens the main window, replaces a method of the service, opens the form and waits for it
 * to settle.
 */
import { sleep } from '../../../../core/timers/sleep.ts';
import type { AssistantReport } from '../../../../core/wire/hall/assistants.ts';
import { openForm } from '../../../../demo/shots.ts';
import { clock } from '../../../../engine/clock.ts';
import { openMain } from '../main/main.shots.ts';
import { assistantService } from '../service/assistantService.ts';
import { OfferType } from './offer.ts';

/**
 * The stake shown is 43,400 - 24,600 = 18,800. With the offer ticked, the winnings are shown as
 * 49,200.
 */
const REPORT = {
  assistant_id: 1,
  long_time: 1208,
  gold_nums: 24_600,
  game_nums: 9,
  win_nums: 6,
  consume_hp: 10,
  get_xp1: 150,
  prop_info: [1, 2, 3, 4, 5].map((prop_id) => ({ prop_id, prop_num: 1, gold_num: 200 * prop_id, drop_prop_info: [] })),
  bag_golds: 3000,
  gold_num_2: 43_400,
  busness_type: OfferType.DIAMONDS,
  busness_times: 2,
  diamond_nums: 20,
  stop_punish_gold_nums: 1200,
};

async function openReport(report: Partial<AssistantReport>): Promise<void> {
  await openMain();
  // Has to be replaced before the form opens, because the form requests its report while opening.
  assistantService.getBattleReport = async () => ({ ...REPORT, ...report, ret: 1 });
  await openForm('UiAssistantResult', { assistant_id: 1 });
  await sleep(1500);
}

const hand = (assistant_id: number, minutes: number, gold_num: number) => {
  const start_time = clock.now() / 1000 - 60 * minutes;
  const result = gold_num > 0 ? 1 : 2;
  return { assistant_id, a_id: 1, start_time, end_time: start_time + 50, result, gold_num, game_id: 4041, desk_id: 7 };
};

export const shots = {
  UiAssistantResult: () => openReport({}),
  // With a loss there is no offer, although `busness_type` is still set. The stake is 12,000 +
  // 8000 = 20,000.
  assistantLost: () => openReport({ gold_nums: -8000, prop_info: [], stop_punish_gold_nums: 0, gold_num_2: 12_000 }),
  UiAssistantRecord: async () => {
    await openMain();
    // Deliberately unsorted: the list shows assistant 1 with 3, 5 and 9 minutes, then assistant 2
    // with 90 and 95.
    const assistant_record = [hand(2, 90, -800), hand(1, 9, 3200), hand(1, 5, -1600), hand(1, 3, 400), hand(2, 95, 60)];
    assistantService.getBattleRecord = async () => ({ assistant_record, ret: 1 });
    await openForm('UiAssistantRecord', { assistant_id: 1 });
    await sleep(1500);
  },
};
