/*
 * Describes the purchase window as a tree of parts, whose keys with an `@` are the fields that
 * `UiMulitBuy` fills and listens to. Texts that depend on the goods start out empty, and `reload`
 * sets them each time. `digad` isn't hidden here, so `reload` has to hide it until the offer is
 * known.
 */
import { dim, group, image, rich, screen, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn, plateTextStyle } from '../../../ui/kit/elements/buttons.ts';
import { closeOnTapOutside } from '../../../ui/kit/elements/closeOnTap.ts';
import { skeleton } from '../../../ui/kit/elements/figures.ts';
import { input } from '../../../ui/kit/elements/inputs.ts';
import { row } from '../../../ui/kit/elements/rows.ts';
import { card, panel } from '../../../ui/kit/elements/surfaces.ts';

const step = (label: string) => btn(label, { color: 'paper', size: [64, 54], fontSize: 24 });
/**
 * Shared by the two lines of rich text. `as const` keeps the literal types, since `anchor` would
 * otherwise widen to `number[]`. The width matches the quantity row: four buttons of 64, a field
 * of 124 and four gaps of 10 make 420.
 */
const line = { anchor: [0, 0.5], size: [420, 34], fit: 'cut', align: 'left' } as const;

/**
 * The field for the quantity accepts four characters, so the layout doesn't enforce the limit of
 * 99 that it states. Typed text goes through `parseQuantity`, the step buttons through
 * `limitQuantity`.
 */
export const multiBuyLayout = screen({
  mask: closeOnTapOutside(dim()),
  'root@': panel(
    { size: [780, 480], title: '购买道具' },
    {
      goods: card(
        { at: [-238, 14], size: [236, 236] },
        {
          'spine_eff@Skeleton': skeleton(null, { hidden: true }),
          'sp_item@Sprite': image(null, { size: [150, 150] }),
          'timeComp@': group({ at: [0, -94], hidden: true }, {}),
        },
      ),
      'lb_name@RichText': rich('', { ...line, at: [-88, 104] }),
      'lb_have@RichText': rich('', { ...line, at: [-88, 64] }),
      quantity: row(
        { at: [122, -8], gap: 10 },
        {
          'btn_down_10@': step('-10'),
          'btn_down_1@': step('-1'),
          'editbox@EditBox': input({ size: [124, 54], maxLength: 4, kind: 'number', purpose: 'quantity' }),
          'btn_up_1@': step('+1'),
          'btn_up_10@': step('+10'),
        },
      ),
      most: text('每次最多购买99个', { at: [122, -62], fontSize: 20, color: '#7A5A40' }),
      buttons: row(
        { at: [0, -164], gap: 28 },
        {
          'digad@': btn(
            '',
            { color: 'jade', size: [268, 72] },
            { 'lb_ad@Label': text('', { ...plateTextStyle('jade', 28), at: [0, 3], size: [240, 40], fit: 'shrink' }) },
          ),
          'btn_buy@': btn(
            '',
            { color: 'blue', size: [268, 72] },
            {
              diamond: image('art://item-diamond', { at: [-70, 3], size: [46, 46] }),
              'lb_buy@Label': text('', { ...plateTextStyle('blue', 32), at: [28, 3], size: [140, 44], fit: 'shrink' }),
            },
          ),
        },
      ),
      'btnClose@': closeBtn(),
    },
  ),
});
