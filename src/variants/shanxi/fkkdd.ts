import { defineSteps } from '../../table/client/steps.ts';
import { wildFlipSteps } from '../../table/families/wildFlip.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { messages } from './messages.ts';
import { shanxi, shanxiSteps } from './table.ts';

type RestoreMessage = MessageOf<typeof messages.Reconect_SELF>;
/** `have_laizi` is only there when the table is restored. */
type WildMessage = MessageOf<typeof messages.OPT_FAN_LAIZI> & Partial<RestoreMessage>;

const flipSteps = wildFlipSteps('uigameLaizi_fkkdd', ({ laiz, have_laizi }: WildMessage) => ({
  paiVal: have_laizi ? (have_laizi[0]?.LaiziZI ?? 0) : laiz,
  piziVal: [],
}));

/** The table where players can declare a ready hand, in the variant with a wild tile. */
export default shanxi({
  steps: defineSteps(messages, {
    ...shanxiSteps,
    ...flipSteps,
    Reconect_SELF: {
      ...flipSteps[messages.Reconect_SELF],
      change: (board, message: RestoreMessage) => {
        shanxiSteps[messages.Reconect_SELF]!.change!(board, message);
        flipSteps[messages.Reconect_SELF]!.change!(board, message);
      },
    },
  }),
  replaces: { UiGameOper: 'uiGamefkkddOper', uiGameting: 'uiGameting_fkkdd' },
  details: 'uiGamefkkddResult',
});
