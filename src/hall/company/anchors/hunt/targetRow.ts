/*
 * Defines the list row for one streamer and fills it from a `HuntTarget`. `showTarget` writes the
 * room and the live state at once, but starts loading the profile, the sex symbol and the currency
 * picture without waiting, so these can arrive after it has returned. The click handlers keep the
 * target and limit objects they were given, and `startHunt` reads the counters from them only when
 * the button is tapped.
 */
import { globalData } from '../../../../core/state/GlobalData.ts';
import { formatItemNum } from '../../../../core/tools/numbers.ts';
import { pictureAt } from '../../../../engine/assets/pictures.ts';
import type { Node } from '../../../../engine/Node.ts';
import { trackLatest } from '../../../../engine/trackLatest.ts';
import type { Sprite } from '../../../../engine/widgets/Sprite.ts';
import { hub } from '../../../../hub.ts';
import { showPlayer } from '../../../../services/player/showPlayer.ts';
import { currencyOf, roomRow } from '../../../../services/rooms/roomRows.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../../ui/forms/showForm.ts';
import { image, text } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { nick } from '../../../../ui/kit/elements/nick.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { rowCard } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import type { HuntData, HuntTarget } from './hunts.ts';

type HuntLimit = Pick<HuntData, 'left_tm' | 'total_tm'>;

/** Value of `sex` in a player's profile. */
const MALE = 1;

const secondaryStyle = { fontSize: 22, color: INK.second } as const;

/**
 * `enter` and `offline` share the same position, so `showTarget` has to show exactly one of them.
 */
export const targetRow = rowCard(
  { size: [828, 100] },
  {
    'head@Sprite': image('art://face-01', { at: [-354, 0], size: [78, 78] }),
    'nick@Label': nick(370, { at: [-296, 20], anchor: [0, 0.5], fontSize: 26, weight: 700 }),
    room: autoLayout(
      { at: [-296, -20], anchor: [0, 0.5], layout: { spacingX: 8 } },
      {
        'sex@Sprite': image(null, { size: [26, 26] }),
        'game@Label': text('', secondaryStyle),
        'coin@Sprite': image(null, { size: [26, 26] }),
        'menkan@Label': text('', secondaryStyle),
      },
    ),
    'btn_record@': btn('战绩', { at: [158, 0], size: [126, 56], color: 'paper' }),
    'enter@': btn('狙击', { at: [322, 0], size: [150, 60] }),
    'offline@': text('未开播', { at: [322, 0], fontSize: 24, weight: 700, color: INK.faded }),
  },
);

/** Shows a streamer, the room where they play, and a button for the list of players who have tried to beat them. */
export function showTarget(node: Node, target: HuntTarget, limit: HuntLimit): void {
  const { uid, room_id = 0, online } = target;
  const { head, sex, nick, game, coin, menkan: minBalance, btn_record, enter, offline } = fieldsOf(node, targetRow);

  void showPlayer(uid, { head, name: nick });
  void showSex(uid, sex);
  UIEventListener.Get(btn_record).Click(() => showForm('uiActSnipeRecord', target));

  // The room where the streamer plays, with the minimum balance for it.
  const room = roomRow(room_id);
  // Looked up even when there is no room, but the icon and item are used below only if `room` was
  // found.
  const { item, icon } = currencyOf(room_id);
  game.text = room ? `${room.rulename}` : '暂未出现';
  // Without a room there is no minimum to format, so a placeholder text stands in for the number.
  minBalance.text = room ? formatItemNum(item, room.mincoins, -1) : '未知';
  coin.node.active = !!room;
  // Call this even if the streamer is in no room: it cancels a picture that is still loading and would show the icon
  // again.
  void hub.util_ui.setStatic(coin, { url: room && icon });

  // Only the value 1 counts as live; a missing `online` shows the offline text and hides the
  // button.
  const isLive = online === 1;
  enter.active = isLive;
  offline.active = !isLive;
  UIEventListener.Get(enter).Click(() => startHunt(target, limit));
}

async function showSex(uid: number, icon: Sprite): Promise<void> {
  // Taken before the request, so that if the row is filled for another streamer in the meantime,
  // the older reply is dropped instead of overwriting the newer symbol.
  const isCurrent = trackLatest(icon);
  // Clears the symbol left from an earlier fill, which would otherwise stay next to the new name
  // until the profile arrives.
  icon.picture = null;

  const { sex } = await hub.userManager.getUserBaseInfo({ target_user_id: uid });
  if (!isCurrent()) return;

  // Any value other than 1, including a missing one, selects the second picture and color.
  const isMale = sex === MALE;
  icon.picture = pictureAt(isMale ? 'art://glyph-male' : 'art://glyph-female');
  icon.color = isMale ? '#2E7FD0' : '#E0527A';
}

function startHunt({ uid, room_id = 0 }: HuntTarget, { left_tm: huntsLeft, total_tm: dailyLimit }: HuntLimit): void {
  // A daily limit of 0 means unlimited, so it has to be ruled out before the remaining count
  // matters. With a limit of 5 and 0 left the hunt is refused; with a limit of 0 and 0 left it
  // goes ahead.
  const isLimitReached = dailyLimit !== 0 && !huntsLeft;
  // The limit is checked first, so a streamer who taps their own row with no hunts left sees this
  // message and not the one about choosing someone else.
  if (isLimitReached) hub.UiToast.showToast(`每日狙击上限${dailyLimit}次,今日次数已用完,请明日再来!`);
  else if (uid === globalData.myUid) hub.UiToast.showToast('换个主播狙击吧');
  else hub.deskManager.snipeAnchor(room_id, uid);
}
