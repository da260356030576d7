import { GAME_ID } from '../../core/constants/GAME_ID.ts';
import { kShopMenu } from '../../core/constants/menus.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { format } from '../../core/tools/numbers.ts';
import { serverTime } from '../../core/tools/serverTime.ts';
import { fortmatSecond } from '../../core/tools/times.ts';
import { Component } from '../../engine/Component.ts';
import { registerClass } from '../../engine/registry.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { hub } from '../../hub.ts';
import { waitForOffer } from '../../services/activity/waitForOffer.ts';
import { allowPay } from '../../services/pay/allowPay.ts';
import { me } from '../../services/player/me.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { group, text, withComponent } from '../../ui/kit/elements/basic.ts';
import { countDownTo } from '../../ui/kit/elements/countDownTo.ts';
import { balancePill, setNumber, showPlus } from '../../ui/kit/elements/rewards.ts';
import { type Element, type FieldsOf, fieldsOf, type NodeProps } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { StaminaMode, stamina } from './stamina.ts';

declare module '../../ui/kit/layout.ts' {
  interface Kinds {
    StaminaBar: StaminaBar;
  }
}

const unlimitedTimeText = (secondsLeft: number) => `${fortmatSecond(secondsLeft).replace(':', '分')}秒`;
const nextPointText = (secondsLeft: number) => `${fortmatSecond(secondsLeft)} 后+1`;

const layout = group(
  { size: [340, 62] },
  {
    'diamond@': balancePill('art://item-diamond', { at: [-86, 8], size: [160, 44] }),
    'stamina@': balancePill('art://item-energy', { at: [88, 8], size: [160, 44] }),
    'next@Label': text('', { at: [88, -25], fontSize: 18, weight: 700, color: INK.cream, hidden: true }),
  },
);

/** Shows diamonds and stamina (which pays for games), with the time until more stamina arrives. */
@registerClass('StaminaBar')
class StaminaBar extends Component {
  /** Whether the bar is part of the stamina shop. */
  isInShop = false;
  private parts!: FieldsOf<typeof layout>;

  override onLoad(): void {
    this.parts = fieldsOf(this.node, layout);
    EventHelper.listen(this);
    UIEventListener.Get(this.parts.diamond).Click(() => void openDiamondOffers());
    UIEventListener.Get(this.parts.stamina).Click(openShop);

    if (this.isInShop) {
      // The shop is already open, and its background is light.
      showPlus(this.parts.stamina, false);
      this.parts.next.color = INK.second;
    }
  }

  override onDestroy(): void {
    EventHelper.unlisten(this);
  }

  override onEnable(): void {
    showPlus(this.parts.diamond, allowPay());
    this.showDiamonds();

    // The amount may have changed while the bar was hidden, for example because a game was paid for.
    const { amount, nextPoint } = stamina;
    const isKnown = amount > 0 || nextPoint > 0;
    if (isKnown) this.on_refresh_strength(amount, nextPoint);
    stamina.refresh();
  }

  @listen_method(EventName.on_user_change)
  showDiamonds(): void {
    setNumber(this.parts.diamond, format(me().holy_bean));
  }

  @listen_method(EventName.on_refresh_strength)
  on_refresh_strength(amount: number, time: number, mode: number = StaminaMode.COUNTED): void {
    if (!this.isRunning) return;
    const isUnlimited = mode === StaminaMode.UNLIMITED;
    setNumber(this.parts.stamina, isUnlimited ? '无限' : amount);
    this.showCountdown(time, isUnlimited ? unlimitedTimeText : nextPointText);
  }

  /** Counts down to a point in time, in seconds of server time. Hides the countdown if that time has passed. */
  private showCountdown(endTime: number, formatCountdown: (secondsLeft: number) => string): void {
    const { next: countdownLabel } = this.parts;
    const isAhead = endTime > serverTime.now() / 1000;
    countdownLabel.node.active = isAhead;

    if (isAhead) {
      countDownTo(this, countdownLabel, endTime, { write: formatCountdown, done: () => stamina.refresh() });
    } else {
      // Stops an older countdown on this label.
      trackLatest(countdownLabel);
    }
  }
}

/** Opens the stamina shop of the current game. The make-ten game also offers its weekly card there. */
function openShop(): void {
  if (globalData.gameID === GAME_ID.mjxxl) showForm('mjxxlBuyStrength');
  else showForm('c10ttlBuyStrength', true);
}

/** Opens the current special offers for diamonds, or the shop if there are none. */
async function openDiamondOffers(): Promise<void> {
  if (!allowPay()) return;
  const areOffersShown = await waitForOffer(hub.activityManager.checkActiveShow(SCENE_TYPE.MISSING_DIAMONDS, {}));
  if (!areOffersShown) showForm('uiShoppingMallEx', kShopMenu.DIAMOND);
}

/** Creates the bar that shows diamonds and stamina. */
export function staminaBar({
  isInShop = false,
  ...place
}: NodeProps & { isInShop?: boolean } = {}): Element<'StaminaBar' | 'UITransform'> {
  const bar = { ...layout, place: { ...place, ...layout.place } };
  return withComponent(bar, 'StaminaBar', StaminaBar, () => ({ isInShop }));
}
