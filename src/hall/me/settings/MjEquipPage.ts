import { D } from '../../../core/config/D.ts';
import { kOrnamentType, MakeupType } from '../../../core/constants/dress.ts';
import { ShopCurrency, ShopType } from '../../../core/constants/shopGoods.ts';
import { combineStops } from '../../../core/events/combineStops.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { settingHelper } from '../../../core/records/SettingHelper.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import type { Stop } from '../../../engine/clock.ts';
import type { Node } from '../../../engine/Node.ts';
import { trackLatest } from '../../../engine/trackLatest.ts';
import { ToggleContainer } from '../../../engine/widgets/ToggleContainer.ts';
import { hub } from '../../../hub.ts';
import { highlightGoods, purchaseTexts } from '../../../services/shop/purchaseWords.ts';
import { element, group, heading } from '../../../ui/kit/elements/basic.ts';
import { labelledCheck } from '../../../ui/kit/elements/labelledCheck.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { scroll } from '../../../ui/kit/elements/scroll.ts';
import { buildNode, fieldsOf, withOwnFields } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { type Style, StyleRow } from './StyleRow.ts';

/** How old the list of the player's skins may be when the page opens, in seconds. */
const MAX_AGE = 600;
const WIDTH = 804;
const row = { at: [-WIDTH / 2, 0], size: [WIDTH, 92], anchor: [0, 1] } as const;
const styleGrid = () => autoLayout({ ...row, layout: { kind: 'grid', spacingX: 18, spacingY: 12 } }, {});
const sectionTitle = (words: string, hidden = false) =>
  heading(words, { at: [-WIDTH / 2, 0], anchor: [0, 0.5], hidden });

/**
 * Layout of the page for table cloths and tile backs. With `hasFaces`, in the settings that open during a game, players
 * can also choose the size of the tile faces.
 */
export const equipPage = withOwnFields(({ hasFaces = false } = {}) =>
  group(
    { hidden: true },
    {
      list: scroll(
        { at: [-8, -14], size: [WIDTH, 460], flow: 12 },
        {
          deskHead: sectionTitle('桌布'),
          'desks@': styleGrid(),
          paiHead: sectionTitle('牌背'),
          'backs@': styleGrid(),
          faceHead: sectionTitle('牌面', !hasFaces),
          'faces@ToggleContainer': element<'ToggleContainer'>(
            { ...row, size: [WIDTH, 44], hidden: !hasFaces },
            (node) => {
              buildNode(labelledCheck('小牌面', { at: [20, -22], color: INK.main }), '0', node);
              buildNode(labelledCheck('大牌面', { at: [190, -22], color: INK.main }), '1', node);
              node.addComponent(ToggleContainer);
            },
          ),
        },
      ),
    },
  ),
);

/** Page for table cloths and tile backs. Players can select those that they own, and buy the others. */
export class MjEquipPage {
  private readonly desks: StyleRow;
  private readonly backs: StyleRow;
  private readonly faces: ToggleContainer;
  private stopListening: Stop = () => {};

  constructor(readonly node: Node) {
    const { desks, backs, faces } = fieldsOf(node, equipPage);
    this.desks = new StyleRow(desks, {
      setting: 'desk_select',
      skinType: kOrnamentType.DESKTOP,
      defaultIcon: 'style://desk-lake',
      buy: buyStyle,
    });

    this.backs = new StyleRow(backs, {
      setting: 'pai_select',
      skinType: kOrnamentType.CARD_BACK,
      defaultIcon: 'style://back-jade',
      buy: buyStyle,
    });

    this.faces = faces;
    faces.chosen.on((_toggle, index) => {
      settingHelper.hasLargeFaces = index !== 0;
    });
  }

  show(): void {
    this.stopListening = combineStops(
      eventMananger.AddListener(EventName.on_bought, () => void this.load(0)),
      // The message about a bought style has a button that equips it.
      eventMananger.AddListener(EventName.on_user_change, ({ uid }) => {
        if (uid === globalData.myUid) this.markSelected();
      }),
    );
    void this.load(MAX_AGE);
    this.markSelected();
    this.faces.chooseSilently(settingHelper.hasLargeFaces ? 1 : 0);
    this.node.active = true;
  }

  hide(): void {
    this.stopListening();
    this.node.active = false;
  }

  private markSelected(): void {
    this.desks.markSelected();
    this.backs.markSelected();
  }

  /** Loads the list again, because the previous request may have failed. */
  renew(): void {
    if (this.node.active) void this.load(MAX_AGE);
  }

  private async load(maxAge: number): Promise<void> {
    const isCurrent = trackLatest(this.node);
    const includesUnowned = 0;
    const [dresses, shop] = await Promise.all([
      hub.userBagManager.getUserDressUp(includesUnowned, maxAge),
      hub.shopService.getShopList({ shop_id: ShopType.Item }),
    ]);
    // Without the list of the player's skins, all of them would be offered for sale.
    if (!isCurrent() || !shop || !dresses) return;

    const stylesOfType = (type: MakeupType) =>
      hub.shopHelper.getMyshopShow(shop.goods_list, dresses.data, type).map(withDetails);
    this.desks.fill(stylesOfType(MakeupType.DeskBg));
    this.backs.fill(stylesOfType(MakeupType.PaiBg));
  }
}

function withDetails(style: Style): Style {
  const { goods_icon, goods_reward = 0 } = D.shopGoods[style.goods_id] ?? {};
  return { ...style, goods_icon, skin: D.itemList[goods_reward]?.effectParameter };
}

/** Only goods for diamonds can be bought here. */
function buyStyle({ goods_id }: Style): void {
  const goods = D.shopGoods[goods_id];
  if (goods?.currency !== ShopCurrency.diamond) return;
  const words = { ...purchaseTexts(goods), desc: `兑换${highlightGoods(goods.goods_name)}` };
  void hub.shopManager.buy(goods_id, { words });
}
