import { globalData } from '../../../core/state/GlobalData.ts';
import { formatDate } from '../../../core/tools/times.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { FriendsRecord } from '../../../core/wire/hall/friendsRooms.ts';
import { copyText } from '../../../engine/clipboard.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { hub } from '../../../hub.ts';
import { gameNameOf } from '../../../services/friends/games.ts';
import { showCells } from '../../../services/friends/scoreCells.ts';
import { showPlayer } from '../../../services/player/showPlayer.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { openForm, showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { nick } from '../../../ui/kit/elements/nick.ts';
import { numberedKids } from '../../../ui/kit/elements/rows.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiBfRecordDetail: UiBfRecordDetail;
  }
}

const SEAT_COUNT = 4;
const COLUMNS = { at: [-254, 0], step: [134, 0] } as const;

/** Player name above the column of their scores. */
const nameLabel = nick(126, { fontSize: 22, weight: 700, color: INK.second });

const handRow = rowCard(
  { size: [900, 70] },
  {
    'round_count@Label': text('', { at: [-414, 10], fontSize: 26, weight: 900 }),
    'time@Label': text('', { at: [-414, -17], fontSize: 20, color: INK.second }),
    'scores@': numberedKids(SEAT_COUNT, () => text('', { fontSize: 26, weight: 700 }), COLUMNS),
    'play@': btn('回放', { at: [262, 0], size: [110, 48], fontSize: 22 }),
    'share@': btn('分享', { at: [384, 0], size: [110, 48], fontSize: 22, color: 'jade' }),
  },
);

const layout = dialog(
  { size: [1000, 600], title: '每局详情' },
  {
    'playersNick@': numberedKids(SEAT_COUNT, () => nameLabel, {
      ...COLUMNS,
      at: [-254, 196],
    }),
    'score_content@ListView': list({ at: [0, -54], size: [908, 444], item: handRow }),
    'btnClose@': closeBtn(),
  },
);

/** Scores of each hand played in a friend room, with buttons to replay and share it. */
@window('ui_bf_record://UiBfRecordDetail', layout)
export class UiBfRecordDetail extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
  }

  override reload(record: FriendsRecord): void {
    for (const [seat, cell] of this.playersNick.children.entries()) {
      const player = record.user_list[seat];
      cell.active = !!player;
      if (player) void showPlayer(player.user_id, { name: cell.ensureComponent(Label) });
    }

    this.score_content.show('hands', record.score_list, (node, { score }, index) =>
      showHand(node, record, index, score),
    );
  }
}

/** Fills a list row with a hand. `index` is 0 for the first hand of the room. */
function showHand(node: Node, record: FriendsRecord, index: number, scores: number[]): void {
  const row = fieldsOf(node, handRow);
  const { end_time, desk_id, game_id, max_jushu, bf_pwd, user_list } = record;

  row.round_count.text = `${index + 1}`;
  row.time.text = formatDate('hh:mm', end_time * 1000);
  showCells(row.scores, scores);

  const hasReplay = !!globalData.getMjconfig(game_id)?.isreplay;
  row.play.active = hasReplay;
  row.share.active = hasReplay;

  // Replays number the hands from 1, but the codes that players share number them from 0.
  const hand = { end_time, desk_id, game_id, max_jushu, bf_pwd, playerNum: user_list.length };
  UIEventListener.Get(row.play).Click(() => {
    hub.stateRoomManger.enter_replay_by_bfInfo({ ...hand, index: index + 1 }, () => void reopen(record));
  });
  UIEventListener.Get(row.share).Click(() => void shareReplay({ ...hand, index }));
}

/** Opens the room's hands again, in front of the list of rooms. */
async function reopen(record: FriendsRecord): Promise<void> {
  await openForm('UiBfRecord', record.game_id);
  showForm('UiBfRecordDetail', record);
}

type Hand = Parameters<typeof hub.stateRoomManger.setReplayDataCode>[0];

/** Returns null if the request failed. */
const requestReplayCode = (hand: Hand): Promise<string | null> =>
  new Promise((resolve) => void hub.stateRoomManger.setReplayDataCode(hand, resolve));

/**
 * Shares the replay code through the mini-game platform. Elsewhere the text is copied to the clipboard, or the code is
 * shown if that fails.
 */
async function shareReplay(hand: Hand): Promise<void> {
  const codeRequest = withWaitingOverlay(requestReplayCode(hand));
  const shareText = (code: string) => `回放码:${code}【${gameNameOf(hand.game_id)}】`;

  if (env.miniGame) {
    const code = await codeRequest;
    if (code) hub.stateRoomManger.shareRecordCode(code, shareText(code));
    return;
  }

  // Browsers only allow copying right after a tap. So copying begins while the code is still loading, and is cancelled
  // by the error if there is no code.
  const textRequest = codeRequest.then((code) => {
    if (!code) throw new Error('no code');
    return shareText(code);
  });
  const isCopied = await copyText(textRequest);

  const code = await codeRequest;
  if (!code) return;
  hub.UiToast.showToast(isCopied ? '回放码已复制' : `把回放码${code}告诉好友吧！`);
}
