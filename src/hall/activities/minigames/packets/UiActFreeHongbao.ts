import { currencyOfItem } from '../../../../core/config/currencies.ts';
import { D } from '../../../../core/config/D.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { numberFormat } from '../../../../core/tools/numbers.ts';
import { canShare, shareFor } from '../../../../core/tools/shareFor.ts';
import { ActivityAction, type ActivityDetail } from '../../../../core/wire/hall/activities.ts';
import { unescapeText } from '../../../../core/wire/percentTexts.ts';
import { pictureAt } from '../../../../engine/assets/pictures.ts';
import { env } from '../../../../engine/env.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { share_type } from '../../../../net/share/SharePointType.ts';
import { envelopeOf, ownEnvelope } from '../../../../services/activity/kinds.ts';
import { COINS } from '../../../../services/player/items.ts';
import { showHead, showPlayer } from '../../../../services/player/showPlayer.ts';
import { AudioName } from '../../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { group, image, text } from '../../../../ui/kit/elements/basic.ts';
import { btn, roundBtn } from '../../../../ui/kit/elements/buttons.ts';
import { flag } from '../../../../ui/kit/elements/marks.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { rowCard, tray } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { type ActivityParms, activityFormOf } from '../../base/ActivityForm.ts';
import { activityWindow, ruleBtn } from '../../base/activityWindow.ts';
import './largePictures.ts';
import { nick } from '../../../../ui/kit/elements/nick.ts';
import { type EnvelopeData, isClosed, luckiestIndex, MAX_RECEIVERS, type Receiver, receivedShare } from './envelope.ts';

/** How the player has opened the window (`enterType`): from the hall, or through a friend's link. */
const EnterType = { OWNER: 0, GUEST: 1 } as const;

const receiverRow = rowCard(
  { size: [356, 78] },
  {
    'head@Sprite': image(null, { at: [-138, 0], size: [56, 56] }),
    'name@Label': nick(120, { at: [-98, 0], anchor: [0, 0.5], fontSize: 22 }),
    'money@Label': text('', { at: [160, 0], anchor: [1, 0.5], fontSize: 26, weight: 900, color: INK.warning }),
    'best@': flag('手气最佳', 'gold', { at: [-140, 40], hidden: true }),
  },
);

const rowAt = (at: readonly [number, number]) => ({ at, layout: { spacingX: 10 } }) as const;

const page = group(
  { size: [800, 440] },
  {
    'closed@': group(
      {},
      {
        glow: image('art://light-glow', { at: [0, 66], size: [430, 430] }),
        envelope: image('hall_packets://item-red-envelope', { at: [0, 58], size: [220, 220] }),
        sender: autoLayout(rowAt([0, 194]), {
          'senderHead@Sprite': image(null, { size: [56, 56] }),
          'senderName@Label': nick(220, { fontSize: 26, weight: 700 }),
          'from@Label': text('', { fontSize: 26 }),
        }),
        range: autoLayout(rowAt([0, -86]), {
          'rangeIcon@Sprite': image(null, { size: [46, 46] }),
          'rangeText@Label': text('', { fontSize: 32, weight: 900, color: INK.warning }),
        }),
        'openBtn@': btn('开红包', { at: [0, -170], size: [260, 84], color: 'red' }),
        'shareBtn@': btn('分享红包', { at: [0, -170], size: [260, 84] }),
        'detailBtn@': btn('领取详情', { at: [300, -178], size: [160, 58], color: 'paper', fontSize: 24 }),
      },
    ),
    'opened@': group(
      {},
      {
        'ownerHead@Sprite': image(null, { at: [-210, 140], size: [116, 116] }),
        'ownerName@Label': nick(360, { at: [-210, 56], fontSize: 26, weight: 700 }),
        'own@Layout': autoLayout(rowAt([-210, -8]), {
          'ownIcon@Sprite': image(null, { size: [60, 60] }),
          'ownMoney@Label': text('', { fontSize: 44, weight: 900, color: INK.warning }),
        }),
        'note@Label': text('', { at: [-210, -8], color: INK.second }),
        'progress@Label': text('', { at: [-210, -74], fontSize: 24, weight: 700 }),
        'shareBtn2@': btn('继续分享', { at: [-210, -156], size: [220, 74] }),
        list: tray(
          { at: [190, 0], size: [400, 432] },
          {
            'empty@Label': text('还没有人领取', { color: INK.faded }),
            'receivers@': autoLayout(
              { at: [0, 0], size: [360, 392], layout: { kind: 'column', spacingY: 20, fit: false, align: 'start' } },
              {},
            ),
          },
        ),
      },
    ),
    'backBtn@': roundBtn('art://glyph-back', { at: [-372, 192], size: [50, 50], hidden: true }),
    'btn_rule@': ruleBtn({ at: [-372, -192] }),
  },
);

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    UiActFreeHongbao: UiActFreeHongbao;
  }
}

/** A red envelope to share. A few friends can open it through its link, and each of them gets something. */
@activityWindow('hall_packets://UiActFreeHongbao', { title: '免费红包' }, page)
export class UiActFreeHongbao extends activityFormOf(page) {
  declare currDetailData: EnvelopeData;
  protected override readonly defaultDetails: Partial<EnvelopeData> = { min: 0, shop_id: COINS };
  protected override readonly givesFreeCoins = true;
  /** A value of `EnterType`. */
  enterType: number = EnterType.OWNER;
  private closeCallBack: (() => void) | null = null;
  /** The owner and the day of the envelope, as the server expects them. */
  private packet = ownEnvelope();
  private isDetailOpen = false;

  override init(node: Node): void {
    super.init(node);

    const addClick = (button: Node, onClick: () => void) =>
      UIEventListener.Get(button).Click(onClick, AudioName.btnclose);
    addClick(this.openBtn, () => this.openEnvelope());
    addClick(this.shareBtn, () => {
      this.share();
      this.reportFirstShare();
    });

    addClick(this.shareBtn2, () => this.share());
    addClick(this.detailBtn, () => this.setDetailOpen(true));
    addClick(this.backBtn, () => this.setDetailOpen(false));
  }

  private get isGuest(): boolean {
    return this.enterType === EnterType.GUEST;
  }

  override reload(parms: ActivityParms, enterType: number = EnterType.OWNER): void {
    this.enterType = enterType;
    this.packet = this.isGuest ? envelopeFromLink() : ownEnvelope();
    this.isDetailOpen = false;
    // The envelope of another friend may still be open, and its details must not be shown for this one.
    this.currActiveData = null;
    parms.detail_data = null;
    super.reload(parms);
  }

  /** At midnight the player gets a new envelope to share, but a guest keeps seeing the one from the day of the link. */
  override renew(): void {
    if (!this.isGuest) this.packet = ownEnvelope();
    super.renew();
  }

  /** Sets the function to call after a guest has closed the window. */
  setCloseCallBack(onClosed: () => void): void {
    this.closeCallBack = onClosed;
  }

  override onPlayHideEnd(): void {
    super.onPlayHideEnd();
    const onClosed = this.isGuest ? this.closeCallBack : null;
    this.closeCallBack = null;
    onClosed?.();
  }

  protected override fetchDetails(): Promise<ActivityDetail | null | undefined> {
    return hub.activityService.getActiveDetail(this.parms.act_id, this.packet);
  }

  protected override draw(data: EnvelopeData): void {
    // Only new details set the red dot. Otherwise, it would return when the player looks at the list after sharing.
    if (!this.isGuest && this.isEnvelopeClosed) this.setRedDotCount(1);
    this.drawPage(data);
  }

  private get isEnvelopeClosed(): boolean {
    return isClosed(this.currDetailData, globalData.myUid, this.isGuest);
  }

  private drawPage(data: EnvelopeData): void {
    const { isGuest } = this;
    // Either the closed envelope, or the list of players who have opened it.
    const showsEnvelope = this.isEnvelopeClosed && !this.isDetailOpen;
    this.closed.active = showsEnvelope;
    this.opened.active = !showsEnvelope;
    this.backBtn.active = this.isDetailOpen;

    // A guest can open the envelope, and its owner can share it. Both can see who has opened it.
    this.openBtn.active = isGuest;
    this.shareBtn.active = !isGuest;
    this.from.text = isGuest ? '送来一个红包' : '您有一个红包可以分享';

    this.drawContent(data);
    this.drawOwner();
    this.drawOwnShare(data);
    this.drawReceivers(data);
  }

  /** Shows what is in the envelope, and how much of it a player can get. */
  private drawContent({ shop_id: item, min, max }: EnvelopeData): void {
    const picture = pictureAt(currencyOfItem(item).icon);
    this.rangeIcon.picture = picture;
    this.ownIcon.picture = picture;

    const itemName = D.itemList[item]?.itemName ?? '';
    this.rangeText.text = `${numberFormat(min)}-${numberFormat(max)}${itemName}`;
  }

  private drawOwner(): void {
    const ownerUid = Number(this.packet.red_bag_owner_uid);
    void showPlayer(ownerUid, { head: this.ownerHead, name: this.ownerName });
    for (const part of [this.senderHead, this.senderName]) part.node.active = this.isGuest;
    if (this.isGuest) void showPlayer(ownerUid, { head: this.senderHead, name: this.senderName });
  }

  private drawOwnShare(data: EnvelopeData): void {
    const ownShare = receivedShare(data, globalData.myUid);
    this.own.node.active = !!ownShare;
    this.note.node.active = !ownShare;
    this.ownMoney.text = `${ownShare?.money ?? ''}`;
  }

  private drawReceivers({ receive_detail: receivers = [] }: EnvelopeData): void {
    const isEnvelopeEmpty = receivers.length >= MAX_RECEIVERS;
    this.progress.text = `已领取：${receivers.length}/${MAX_RECEIVERS}`;
    this.shareBtn2.active = !isEnvelopeEmpty;
    if (isEnvelopeEmpty) this.note.text = this.isGuest ? '来晚了，红包已经领完' : '红包已领完，明天再来分享';
    else this.note.text = this.isGuest ? '您还没有领取' : '分享到群里，好友都能来领';

    // The list of players who have opened the envelope, or a text that says that nobody has.
    this.empty.node.active = !receivers.length;
    const bestIndex = luckiestIndex(receivers);
    repeat(this.receivers, receiverRow, receivers, (node, receiver, index) =>
      showReceiver(node, receiver, index === bestIndex),
    );
  }

  /** Switches between the envelope and the list of players who have opened it. */
  private setDetailOpen(isDetailOpen: boolean): void {
    this.isDetailOpen = isDetailOpen;
    if (this.currActiveData) this.drawPage(this.currDetailData);
  }

  /**
   * Opens a friend's envelope. Only possible on the mini-game platform, because links to envelopes only work there.
   */
  private openEnvelope(): void {
    if (env.miniGame) void this.claim(this.packet);
  }

  /** Fetches the details again, because the window may show another friend's envelope by now. */
  protected override onClaimed(): void {
    void this.refresh();
  }

  /** Does nothing, because the red dot stands for the player's own envelope, which they can still share. */
  protected override lowerRedDotCount(): void {}

  private share(): void {
    const way = { type: share_type.type_16 };
    if (canShare(way)) shareFor(this, way, () => {});
    else hub.UiToast.showToast('请在手机App里分享给好友');
  }

  private reportFirstShare(): void {
    this.clearRedDot();
    void hub.activityService.reportActionDone(this.parms.act_id, ActivityAction.ENVELOPE_SHARED);
  }
}

/** Returns the owner and the day of the envelope whose link the player has opened. */
function envelopeFromLink(): ReturnType<typeof envelopeOf> {
  const { uid = '0', time = '0' } = hub.miniGame.getStartQuery().query;
  return envelopeOf(uid, Number.parseInt(time, 10));
}

function showReceiver(node: Node, { name, head, money }: Receiver, isBest: boolean): void {
  const parts = fieldsOf(node, receiverRow);
  parts.name.text = unescapeText(name);
  parts.money.text = `${money}`;
  parts.best.active = isBest;
  void showHead(parts.head, head);
}
