import { D } from '../../../core/config/D.ts';
import { kOrnamentType, MakeupType } from '../../../core/constants/dress.ts';
import { ShopCurrency, ShopType } from '../../../core/constants/shopGoods.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { settingHelper } from '../../../core/records/SettingHelper.ts';
import type { Stop } from '../../../engine/clock.ts';
import type { Node } from '../../../engine/Node.ts';
import { ToggleContainer } from '../../../engine/widgets/ToggleContainer.ts';
import { hub } from '../../../hub.ts';
import { boughtText, wordsFor } from '../../../services/shop/purchaseWords.ts';
import { element, group, heading } from '../../../ui/kit/elements/basic.ts';
import { labelledCheck } from '../../../ui/kit/elements/labelledCheck.ts';
import { live } from '../../../ui/kit/elements/rows.ts';
import { type Kids, make } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { takeOff } from '../bag/wardrobe/takeOff.ts';
import { type Style, StyleRow } from './StyleRow.ts';

const MAX_AGE = 600;
const row = { size: [820, 92], anchor: [0, 1], layout: { kind: 'grid', spacingX: 18, spacingY: 12 } } as const;
const titled = (words: string, y: number) => heading(words, { at: [-410, y], anchor: [0, 0.5] });

const page = (deskY: number, backY: number, faces: Kids = {}) =>
  group(
    { hidden: true },
    {
      deskHead: titled('桌布', deskY),
      deskSelect: live({ ...row, at: [-410, deskY - 28] }, {}),
      paiHead: titled('牌背', backY),
      paiSelect: live({ ...row, at: [-410, backY - 28] }, {}),
      ...faces,
    },
  );

export const equipPage = () => page(180, -60);

/** At the table the faces of the tiles can be chosen, too. */
export const tableEquipPage = () =>
  page(196, 46, {
    faceHead: titled('牌面', -104),
    paimianSelect: element({ at: [-396, -146] }, (node: Node) => {
      for (const [at, words] of ['小牌面', '大牌面'].entries()) {
        make(labelledCheck(words, { at: [at * 170, 0], color: INK.main }), `${at}`, node);
      }
      node.addComponent(ToggleContainer);
    }),
  });

/** Cloth and tile backs: what the player owns can be chosen, the rest bought. */
export class MjEquipPage {
  private readonly rows: [StyleRow, MakeupType][];
  private readonly faces: ToggleContainer | null;
  private deaf: Stop = () => {};

  constructor(readonly node: Node) {
    const { DESKTOP, CARD_BACK } = kOrnamentType;
    const showDesk = () => void takeOff(DESKTOP);
    const showBack = () => void takeOff(CARD_BACK);
    const desks = new StyleRow(node.child('deskSelect')!, 'desk_select', 'style://desk-lake', offer, showDesk);
    const backs = new StyleRow(node.child('paiSelect')!, 'pai_select', 'style://back-jade', offer, showBack);
    this.rows = [
      [desks, MakeupType.DeskBg],
      [backs, MakeupType.PaiBg],
    ];
    this.faces = node.child('paimianSelect')?.component(ToggleContainer) ?? null;
    this.faces?.chosen.on((_toggle, index) => {
      settingHelper.paimian_select_new = index;
    });
  }

  show(): void {
    this.deaf = eventMananger.AddListener(EventName.on_bought, () => void this.load(0));
    void this.load(MAX_AGE);
    this.faces?.chooseSilently(settingHelper.paimian_select_new);
    this.node.active = true;
  }

  hide(): void {
    this.deaf();
    this.node.active = false;
  }

  /** The last answer may not have come. */
  renew(): void {
    if (this.node.active) void this.load(MAX_AGE);
  }

  private async load(maxAge: number): Promise<void> {
    const [dresses, shop] = await Promise.all([
      hub.userBagManager.getUserDressUp(0, maxAge),
      hub.shopService.getShopList({ shop_id: ShopType.Item }),
    ]);
    // Without the dresses everything would be offered for sale once more.
    if (!this.node.isValid || !shop || !dresses) return;
    for (const [row, type] of this.rows) {
      row.fill(hub.shopHelper.getMyshopShow(shop.goods_list, dresses.data, type).map(withIcon));
    }
  }
}

const withIcon = (style: Style): Style => ({ ...style, goods_icon: D.shopGoods[style.goods_id]?.goods_icon });

/** Goods for diamonds can be bought here. */
function offer({ goods_id }: Style): void {
  const goods = D.shopGoods[goods_id];
  if (goods?.currency !== ShopCurrency.diamond) return;
  const words = { ...wordsFor(goods), desc: `兑换${boughtText(goods.goods_name)}` };
  void hub.shopManager.buy(goods_id, { words });
}
