import { wildFlipSteps } from '../../table/families/wildFlip.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { messages } from './messages.ts';
import { shanxi, shanxiSteps } from './table.ts';

type Restored = MessageOf<typeof messages, 300>;
type WildMessage = MessageOf<typeof messages, 114> & Partial<Restored>;

const flipSteps = wildFlipSteps('uigameLaizi_fkkdd', ({ laiz, have_laizi }: WildMessage) => ({
  paiVal: have_laizi ? (have_laizi[0]?.LaiziZI ?? 0) : laiz,
  piziVal: [],
}));

/** The variant with a wild tile. */
export default shanxi({
  steps: {
    ...shanxiSteps,
    ...flipSteps,
    300: {
      ...flipSteps[300],
      change: (board, message: Restored) => {
        shanxiSteps[300]!.change!(board, message);
        flipSteps[300]!.change!(board, message);
      },
    },
  },
  replaces: { UiGameOper: 'uiGamefkkddOper', uiGameting: 'uiGameting_fkkdd' },
  details: 'uiGamefkkddResult',
});
