/*
 * Shows one prize with its stock, limits and price, and starts its exchange. The prize isn't
 * passed in: both drawing and exchanging look it up through the page and prize number held by
 * `hub.duihuanManager`, so these must be set before the window opens. Prizes that are shipped go
 * on to the address form, which makes the exchange, while virtual ones are exchanged directly from
 * here.
 */
import { D } from '../../../core/config/D.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { countOf, me } from '../../../services/player/me.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { heading, image, rich, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn, plateTextStyle } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { backgroundColorOf, goodsBackground } from '../../widgets/goodsBackground.ts';
import { priceBtn, showPrice } from '../../widgets/priceBtn.ts';
import { showFittedPicture } from '../../widgets/showFittedPicture.ts';
import { exchangeFault, isShipped, limitLines, lockReason, PrizeType } from './awards.ts';
import { awardPrice } from './prizeCell.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiDuiHuanConfirm: UiDuiHuanConfirm;
  }
}

/**
 * Used for both the sprite and the generated background, so that the two sizes match. The prize
 * picture is fitted into 220 x 220, which leaves 32 units of background in each direction.
 */
const BACKGROUND_SIZE = [252, 252] as const;
const limitLine = (y: number) => rich('', { at: [-36, y], anchor: [0, 0.5], fontSize: 22, weight: 700 });

const layout = dialog(
  { size: [760, 470], title: '兑换奖品' },
  {
    picture: card(
      { at: [-208, 6], size: [276, 276] },
      { 'ground@Sprite': image(null, { size: BACKGROUND_SIZE }), 'prizeIcon@Sprite': image(null) },
    ),
    'prizeName@Label': heading('', {
      at: [-36, 118],
      anchor: [0, 0.5],
      size: [370, 40],
      fit: 'shrink',
      font: 'text',
      weight: 900,
    }),
    'des@Label': text('', {
      at: [-36, 94],
      anchor: [0, 1],
      size: [370, 60],
      fit: 'wrap',
      align: 'left',
      fontSize: 20,
      color: INK.second,
    }),
    'stock@RichText': limitLine(0),
    'exchanged@RichText': limitLine(-36),
    'personal@RichText': limitLine(-72),
    'duihuanBtn@': priceBtn({ at: [0, -180], size: [260, 72] }),
    'locked@': btn(
      '',
      { at: [0, -180], size: [260, 72], color: 'off' },
      { 'lockLabel@Label': text('', { ...plateTextStyle('off', 28), font: 'text', weight: 700, at: [0, 3] }) },
    ),
    'closeBtn@': closeBtn(),
  },
);

/** Shows the selected prize and its price, and lets the player confirm the exchange. */
@window('hall_exchange://UiDuiHuanConfirm', layout)
export class UiDuiHuanConfirm extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.Get(this.duihuanBtn).Click(() => this.exchange(), AudioName.btnclose);
  }

  override reload(): void {
    const { row, record } = this.selection;
    // The config row and the server's record come from different sources, and either may be
    // absent, for example when the page has no such prize. Nothing can be drawn then, so the
    // window closes.
    if (!row || !record) {
      this.hide();
      return;
    }

    const item = D.itemList[row.item_id];
    this.prizeName.text = row.prize_name;
    this.des.text = item?.itemDes ?? '';
    this.ground.picture = goodsBackground(backgroundColorOf(item), BACKGROUND_SIZE);
    void showFittedPicture(this.prizeIcon, row.prize_icon, [220, 220]);

    // With a limit of 5 a week (`personal_limit_type` 2) and 3 already exchanged, the personal
    // line reads 本周可兑：2/5份. A negative stock gives 库存充足 instead of a number.
    const [stockLine, exchangedLine, personalLine] = limitLines(row, record);
    this.stock.text = stockLine;
    this.exchanged.text = exchangedLine;
    this.personal.text = personalLine;

    // If the player's level is too low, the required level is shown in place of the button.
    const lockText = lockReason(row, me());
    // The locked plate and the exchange button occupy the same place, so exactly one of them may
    // be active.
    this.locked.active = !!lockText;
    this.lockLabel.text = lockText;
    this.duihuanBtn.active = !lockText;
    showPrice(this.duihuanBtn, awardPrice(row), { after: ' 兑换' });
  }

  private get selection() {
    const { duihuanMap, pageIndex, prize_id_now } = hub.duihuanManager;
    return { row: D.awardList[prize_id_now], record: duihuanMap.get(pageIndex)?.get(prize_id_now) };
  }

  private exchange(): void {
    // Looked up again at the click, so that the checks use the current record and not the one that
    // was drawn.
    const { row, record } = this.selection;
    if (!row || !record) {
      this.hide();
      return;
    }

    // Sale status is checked first, then stock, then price, and the first fault is the one shown.
    // A price of 100 diamonds with 80 owned gives 钻石不足~. Levels aren't checked here, because
    // `reload` hides the button when they are too low.
    const errorText = exchangeFault(row, record, countOf(row.cost_item_id));
    if (errorText) {
      hub.UiToast.showToast(errorText);
      return;
    }

    this.hide();
    if (isShipped(row)) {
      // The record becomes the form's prize, so its button exchanges that prize instead of only
      // saving the address.
      showForm('UiDuiHuanAddress', record);
      return;
    }

    const isVirtual = row.prize_type === PrizeType.VIRTUAL;
    if (isVirtual) void hub.duihuanManager.opDuihuan(hub.duihuanManager.default_addr, record);
  }
}
