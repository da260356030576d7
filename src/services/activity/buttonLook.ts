import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { fitPicture } from '../../ui/util/fitPicture.ts';
import { readJsonText } from '../shared/jsonText.ts';
import { actBtnTimeComponent } from './actBtnTimeComponent.ts';
import type { ActBtnData } from './activityTypes.ts';
import { ACTIVITY_KINDS, type ActivityKind } from './kinds.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    on_game_hongbao_change: [progress?: [hands: number, entry: ActBtnData]];
  }
}

/** Updates a button with the activity's own data. */
export async function updateButton(entry: ActBtnData, button: Node): Promise<void> {
  const { type, act_id } = entry;
  const kind = ACTIVITY_KINDS[type];
  if (!kind) return;
  const { marks, mark, marksHand, countsHands, showsPrize, countsDown, detail } = kind;
  if (countsDown && button.active) void button.component(actBtnTimeComponent)?.startActTime(type, act_id);
  if (!marks && !countsHands) return;
  if (marksHand) showMark(button, kind, undefined);
  const isCurrent = trackLatest(button);
  const response = await hub.activityService.getActiveDetail(act_id, detail?.());
  const data = readJsonText(response?.act_data);
  if (!data || !isCurrent()) return;
  showMark(button, kind, mark?.(data));
  if (!countsHands) return;
  if (showsPrize && data.remain_count > 0) void showReward(button, data);
  showHands(button, data.remain_count ?? 0, showsPrize ? entry : undefined);
}

function showMark(button: Node, { marks = {}, icons, icon }: ActivityKind, name: string | undefined): void {
  for (const key of Object.keys(marks)) {
    const node = button.child(key);
    if (node) node.active = key === name;
  }
  const sprite = icons && button.child('icon')?.component(Sprite);
  if (!sprite) return;
  const { width, height } = transformOf(sprite.node);
  const iconSize = Math.max(width, height);
  sprite.picture = pictureAt(`art://${icons[name ?? ''] ?? icon}`);
  fitPicture(sprite, [iconSize, iconSize]);
}

/**
 * Shows how many hands are left until the red envelope can be opened. If `entry` is given, also sends an event, so that
 * other screens can show the number.
 */
export function showHands(button: Node, count: number, entry?: ActBtnData): void {
  const texts = { sprite1: `再玩${count}局`, sprite2: '可翻牌' };
  for (const [name, text] of Object.entries(texts)) {
    const textNode = button.child(name);
    if (!textNode) continue;
    textNode.active = (name === 'sprite1') === count > 0;
    const tip = textNode.child('tip')?.component(Label);
    if (tip) tip.text = text;
  }
  if (entry) eventMananger.sendEvent(EventName.on_game_hongbao_change, [count, entry]);
}

interface Envelope {
  step?: number;
  reward_list?: { url?: string }[];
}

/** Shows what the envelope will contain. */
async function showReward(button: Node, { step = 0, reward_list = [] }: Envelope): Promise<void> {
  const sprite = button.child('sprite1')?.component(Sprite);
  const url = reward_list[step]?.url;
  const isCurrent = sprite && trackLatest(sprite);
  const picture =
    sprite && url && (await hub.assetHelper.load_remote_img(url, { ext: '.png' }, sprite.node).catch(() => null));
  if (picture && isCurrent?.()) sprite.picture = picture;
}
