import { defineSteps } from '../../table/client/steps.ts';
import { wildFlipSteps } from '../../table/families/wildFlip.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { messages } from './messages.ts';
import { shanxi, shanxiSteps } from './table.ts';

type Restored = MessageOf<typeof messages.Reconect_SELF>;
type WildMessage = MessageOf<typeof messages.OPT_FAN_LAIZI> & Partial<Restored>;

const flipSteps = wildFlipSteps('uigameLaizi_fkkdd', ({ laiz, have_laizi }: WildMessage) => ({
  paiVal: have_laizi ? (have_laizi[0]?.LaiziZI ?? 0) : laiz,
  piziVal: [],
}));

/** The variant with a wild tile. */
export default shanxi({
  steps: defineSteps(messages, {
    ...shanxiSteps,
    ...flipSteps,
    Reconect_SELF: {
      ...flipSteps[messages.Reconect_SELF],
      change: (board, message: Restored) => {
        shanxiSteps[messages.Reconect_SELF]!.change!(board, message);
        flipSteps[messages.Reconect_SELF]!.change!(board, message);
      },
    },
  }),
  replaces: { UiGameOper: 'uiGamefkkddOper', uiGameting: 'uiGameting_fkkdd' },
  details: 'uiGamefkkddResult',
});
