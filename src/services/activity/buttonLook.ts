import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { fitPicture } from '../../ui/util/fitPicture.ts';
import { readJsonText } from '../shared/jsonText.ts';
import { ActivityButton } from './ActivityButton.ts';
import { actBtnTimeComponent } from './actBtnTimeComponent.ts';
import type { ActBtnData } from './activityTypes.ts';
import { ACTIVITY_KINDS, type ActivityKind } from './kinds.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    on_game_hongbao_change: [progress?: [hands: number, entry: ActBtnData]];
  }
}

/** Starts the countdown on an activity's button, and loads the data that determines the button's text and picture. */
export async function updateButton(entry: ActBtnData, button: Node): Promise<void> {
  const { type, act_id } = entry;
  const kind = ACTIVITY_KINDS[type];
  if (!kind) return;

  if (kind.countsDown && button.active) void button.component(actBtnTimeComponent)?.startActTime(type, act_id);

  const dependsOnData = kind.texts || kind.countsHands;
  if (!dependsOnData) return;

  // While the data loads, a button that was created again after a table looks as it did before. Only a text about the
  // previous hand is hidden.
  const { buttonVariants } = hub.activityManager;
  const lastVariant = buttonVariants.get(act_id);
  if (lastVariant || kind.describesHand) showVariant(button, kind, lastVariant);

  const isCurrent = trackLatest(button);
  const response = await hub.activityService.getActiveDetail(act_id, kind.detail?.());
  const activityData = readJsonText(response?.act_data);
  if (!activityData || !isCurrent()) return;

  const variant = kind.chooseVariant?.(activityData);
  showVariant(button, kind, variant);
  if (variant && !kind.describesHand) buttonVariants.set(act_id, variant);

  const prizeEntry = kind.showsPrize ? entry : undefined;
  if (kind.countsHands) showEnvelope(button, activityData, prizeEntry);
}

/**
 * Shows one of the alternative texts of an activity's button, and the picture that belongs to it. Without a variant,
 * all alternative texts are hidden.
 */
function showVariant(button: Node, { icons, icon }: ActivityKind, variant = ''): void {
  const parts = button.component(ActivityButton)!;
  for (const [name, textNode] of Object.entries(parts.texts)) textNode.active = name === variant;
  if (icons) replaceIcon(parts.icon, icons[variant] ?? icon);
}

/** Shows another drawing from `art/` in the square box of a button's icon. */
function replaceIcon(sprite: Sprite, drawing: string): void {
  // The previous drawing fills the box in at least one direction, so its longer side is as long as a side of the box.
  const { width, height } = transformOf(sprite.node);
  const boxSide = Math.max(width, height);

  sprite.picture = pictureAt(`art://${drawing}`);
  fitPicture(sprite, [boxSide, boxSide]);
}

/**
 * Shows on the button how many hands are left until the player can open the red envelope. If `prizeEntry` is given, the
 * button also shows a picture of the prize until then, and an event lets other screens show the number.
 */
function showEnvelope(button: Node, envelope: Envelope, prizeEntry: ActBtnData | undefined): void {
  const handsLeft = envelope.remain_count ?? 0;
  if (prizeEntry && handsLeft > 0) void showPrize(button, envelope);
  showHands(button, handsLeft);
  if (prizeEntry) eventMananger.sendEvent(EventName.on_game_hongbao_change, [handsLeft, prizeEntry]);
}

/** Shows on the button how many hands are left until the player can open the red envelope. */
export function showHands(button: Node, handsLeft: number): void {
  const { icon, waiting, ready } = button.component(ActivityButton)!;
  if (!waiting || !ready) return;

  // The plain picture would be visible behind a prize.
  icon.node.active = false;
  waiting.sprite.node.active = handsLeft > 0;
  waiting.tip.text = `再玩${handsLeft}局`;
  ready.sprite.node.active = handsLeft <= 0;
  ready.tip.text = '可翻牌';
}

/** The data of a red envelope that the player can open after playing some hands. */
export interface Envelope {
  /** The number of hands that the player still has to play. */
  remain_count?: number;
  /** Index of the next prize in `reward_list`. */
  step?: number;
  /** Each prize is on one of three cards. `url` is a picture of the best one for the activity's button. */
  reward_list?: { gifts: { gift_id: number }[]; url?: string }[];
}

/** Shows the picture of the prize that the red envelope contains. */
async function showPrize(button: Node, { step = 0, reward_list = [] }: Envelope): Promise<void> {
  const sprite = button.component(ActivityButton)!.waiting?.sprite;
  if (!sprite) return;

  // From now on, the picture of an earlier prize that is still loading no longer appears, even if this prize has none.
  const isCurrent = trackLatest(sprite);
  const nextPrize = reward_list[step];
  if (!nextPrize?.url) return;

  const loadingPicture = hub.assetHelper.load_remote_img(nextPrize.url, { ext: '.png' }, sprite.node);
  const picture = await loadingPicture.catch(() => null);
  if (picture && isCurrent()) sprite.picture = picture;
}
