import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { settingHelper } from '../../core/records/SettingHelper.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { BaseSettingPage } from '../../hall/me/settings/BaseSettingPage.ts';
import { generalPage } from '../../hall/me/settings/generalPage.ts';
import { hub } from '../../hub.ts';
import { me } from '../../services/player/me.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { group, image, text } from '../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { fitToRow, scroll } from '../../ui/kit/elements/scroll.ts';
import { rowCard } from '../../ui/kit/elements/surfaces.ts';
import { buildNode, type FieldsOf, fieldsOf, withOwnFields } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { DIALECT_VOICE, STANDARD_VOICE, type Voices, voicesOf } from './voices.ts';

/** Width of the list of voices. It shows five and a part of the next one, so that players see that there are more. */
const VIEW_WIDTH = 820;

export const voicePage = withOwnFields(() =>
  group(
    { hidden: true },
    {
      'switches@': generalPage(['music', 'sound']),
      'voices@ScrollView': scroll(
        { at: [0, -66], size: [VIEW_WIDTH, 190], horizontal: true },
        { 'audio_content@': autoLayout({ anchor: [0, 0.5], layout: { spacingX: 12 } }, {}) },
      ),
    },
  ),
);

/** Pictures for the two standard voices, which have none in the configuration. */
const VOICE_PICTURES: Record<number, string | undefined> = {
  [STANDARD_VOICE]: 'art://cat-greeting',
  [DIALECT_VOICE]: 'art://cat-happy',
};

const voiceItem = rowCard(
  { size: [140, 176] },
  {
    'picture@Sprite': image(null, { at: [0, 18], size: [96, 96] }),
    'audio_name@Label': text('', { at: [0, -58], size: [128, 28], fontSize: 22, weight: 700, fit: 'shrink' }),
    'mask@': image('art://game-lock', { at: [0, 18], size: [52, 52] }),
    'lb_use@Label': text('使用中', { at: [0, 74], fontSize: 20, weight: 700, color: INK.warning }),
  },
);

/** Page of the settings on which the player chooses a voice for the game and switches music and sounds on or off. */
export class AudioSettingPage {
  private readonly general: BaseSettingPage;
  private readonly parts: FieldsOf<typeof voicePage>;
  private readonly items = new Map<number, FieldsOf<typeof voiceItem>>();

  constructor(private readonly node: Node) {
    this.parts = fieldsOf(node, voicePage);
    this.general = new BaseSettingPage(this.parts.switches);
  }

  show(): void {
    this.general.show();
    // Players choose a voice for each game, so there is none to choose when the settings are opened in the hall.
    this.parts.voices.node.active = globalData.gameID > 0;
    this.node.active = true;
    void this.loadVoices();
  }

  hide(): void {
    this.node.active = false;
  }

  /** Loads the list again, because the previous request may have failed. */
  renew(): void {
    if (this.node.active) void this.loadVoices();
  }

  private async loadVoices(): Promise<void> {
    const isCurrent = trackLatest(this.node);
    const record = await hub.userBagManager.getUserVoice();
    if (!record || !isCurrent()) return;

    const player = {
      game: globalData.gameID,
      hasDialect: !!globalData.getMjconfig()?.isfangyan,
      prefersDialect: settingHelper.use_fangyan,
      voicePack: me().voice_pack,
    };
    this.showVoices(voicesOf(player, record));
  }

  private showVoices({ all, owned, used }: Voices): void {
    this.parts.audio_content.removeChildren();
    this.items.clear();

    for (const voice of all) {
      const isOwned = owned.includes(voice);
      this.items.set(voice, this.addVoice(voice, isOwned));
    }

    this.showUsedVoice(used);
    fitToRow(this.parts.voices, this.parts.audio_content);
    this.parts.voices.scrollTo({ x: 0 });
  }

  /** Adds a voice to the list. The player can choose it if they own it; otherwise, it is shown with a lock. */
  private addVoice(voice: number, isOwned: boolean): FieldsOf<typeof voiceItem> {
    const node = buildNode(voiceItem, `${voice}`, this.parts.audio_content);
    const item = fieldsOf(node, voiceItem);

    // The two standard voices have neither a name nor a picture in the configuration.
    const dressId = D.voice[voice]?.dressId ?? 0;
    const dress = D.itemDress[dressId];
    const standardName = voice === DIALECT_VOICE ? '特色方言' : '普通话';
    item.audio_name.text = dress?.dressName ?? standardName;
    void hub.util_ui.setStatic(item.picture, { url: dress?.dressPreview ?? VOICE_PICTURES[voice] });

    item.mask.active = !isOwned;
    if (isOwned) {
      node.addComponent(Button);
      UIEventListener.Get(node).Click(() => void this.chooseVoice(voice));
    }

    return item;
  }

  private async chooseVoice(voice: number): Promise<void> {
    const isAccepted = await hub.userBagManager.useVoice(globalData.gameID, voice);
    if (!isAccepted) return;

    // The page may have been closed while the request was running.
    if (this.node.activeInTree) this.showUsedVoice(voice);
    eventMananger.sendEvent(EventName.on_user_dress_changed);
  }

  private showUsedVoice(used: number): void {
    for (const [voice, { lb_use }] of this.items) lb_use.node.active = voice === used;
  }
}
