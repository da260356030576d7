import { hub } from '../../hub.ts';
import type { Option } from '../../table/client/offer.ts';
import type { Steps } from '../../table/client/steps.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { openWinners, showWins } from '../../table/shows/showWins.ts';
import { kwxData } from './kwxData.ts';
import { crazy as messages } from './messages.ts';
import { kwxSteps, showWaits } from './steps.ts';
import { kawuxing } from './table.ts';

type Message<Id> = MessageOf<typeof messages, Id>;

/** Here the hand chooses by itself which triplets stay covered. */
export class crazyData extends kwxData {
  override bigHuType = new Set(['清一色', '大三元', '小三元', '龙七对', '双龙七对', '三龙七对']);

  override beginShowing(shows: readonly Option[]) {
    return this.discardWith(shows);
  }

  protected override isChosen(): boolean {
    return true;
  }

  /** As many as can be, as long as the hand waits for no fewer tiles. */
  protected override showWith(out: number, shows: readonly Option[]): Option | undefined {
    const [open, ...ways] = this.ways.filter((way) => way.out === out);
    const whole = ways.filter(({ paiArr }) => paiArr.length === open?.paiArr.length);
    const best = whole.reduce((most, way) => (way.covered.length > most.covered.length ? way : most), open!);
    this.covered = best?.covered ?? [];
    return shows.find(({ paiArr }) => paiArr.map(({ paiVal }) => paiVal).join() === [out, ...this.covered].join());
  }
}

const steps: Steps = {
  ...kwxSteps,
  301: {
    play: ({ data }, { shanglou_num }: Message<301>) => {
      data.isDoubled = shanglou_num > 0;
      if (data.isDoubled) void hub.uiManager.get_loaded_ui('UiGameMain')?.show_sign(5, 'shanglou');
    },
    hold: 0,
  },
  314: {
    play: (_client, { site }: Message<314>) =>
      hub.uiManager.getUiFrm('uigameOperTips', (form) => form.show(mjTools.site_2_index(site), '亮倒后才可胡牌')),
    hold: 0,
  },
  316: {
    play: (client, { playerLiangDataArr }: Message<316>) =>
      showWaits(
        client,
        playerLiangDataArr.map(({ psite, hulist }) => [
          psite,
          hulist.map(({ paival, num }) => ({ value: paival, note: `${num}张` })),
        ]),
      ),
    hold: 0,
  },
  322: { change: openWinners, play: showWins, hold: 30 },
};

export default kawuxing({
  messages,
  data: crazyData,
  steps,
  replaces: {
    UiGameOper: 'uigameshiykwxoper',
    uigamecjwfkwxhupai: 'uigameshiykwxhupai',
    uigameshiykwxmaima: 'uigamefkkwxmaima',
  },
  details: 'uigameshiykwxresult',
});
