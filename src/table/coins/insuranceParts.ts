import { CARD_PICTURE } from '../../services/rooms/BaoPeiCardHelper.ts';
import { image, rich, text } from '../../ui/kit/elements/basic.ts';
import { btn, plateTextStyle } from '../../ui/kit/elements/buttons.ts';
import { INK } from '../../ui/kit/palette.ts';

/**
 * Elements of the settlement for insurance cards: a button that offers them after a loss, and in the same place the
 * amount that the cards gave back.
 */
export const insuranceElements = ([x, y]: readonly [x: number, y: number]) =>
  ({
    'insure@': btn(
      '',
      { color: 'jade', at: [x + 70, y], size: [140, 54], hidden: true },
      {
        [CARD_PICTURE]: image('art://item-card-shield', { at: [-38, 3], size: [34, 34] }),
        words: text('保赔', { ...plateTextStyle('jade', 26), at: [18, 2] }),
      },
    ),
    'baopeiCard@RichText': rich('', {
      at: [x, y],
      anchor: [0, 0.5],
      fontSize: 22,
      weight: 700,
      color: INK.cream,
      hidden: true,
    }),
  }) as const;
