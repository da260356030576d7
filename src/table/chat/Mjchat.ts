import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { settingHelper } from '../../core/records/SettingHelper.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { clock } from '../../engine/clock.ts';
import type { Node } from '../../engine/Node.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { hub } from '../../hub.ts';
import { isCoolingDown, UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, screen, text } from '../../ui/kit/elements/basic.ts';
import { closeOnTap } from '../../ui/kit/elements/closeOnTap.ts';
import { tabs } from '../../ui/kit/elements/inputs.ts';
import { scroll } from '../../ui/kit/elements/scroll.ts';
import { darkPanel, rowCard } from '../../ui/kit/elements/surfaces.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { emoteGrid, emoteName } from './emotes.ts';
import { ownPhrases } from './ownPhrases.ts';
import type { Phrase } from './phrases.ts';
import { emoteRecord, phraseRecord, type QuickChatJsonData, sendQuickChat } from './quickChat.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    Mjchat: Mjchat;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    quickchat_gamegold: [records: [QuickChatJsonData]];
  }
}

const LIST_SIZE = [430, 380] as const;
/** Minimum time between two chat phrases from the player, in milliseconds. */
const COOLDOWN_MS = 4000;
const [PHRASES_TAB, EMOTES_TAB, DIALECT_TAB] = [0, 1, 2];
const EMOTE_GRID = { columns: 4, rows: 4, columnWidth: 104, rowHeight: 94, emoteSize: 84 };

const layout = screen({
  background: closeOnTap(group({ size: [2600, 1500] }, {})),
  'root@': darkPanel(
    { at: [380, 20], size: [460, 470], radius: 20 },
    {
      'leftTogC@ToggleContainer': tabs(['短语', '表情', '方言'], { at: [0, 196], tab: [130, 48] }),
      'chatScv@ScrollView': scroll({ at: [0, -24], size: LIST_SIZE, flow: 8 }, {}),
      'bqScv@': emoteGrid(EMOTE_GRID, { at: [0, -24] }),
    },
  ),
});

const commonPhrases = (): readonly Phrase[] => globalData.gameData!.chatDc[0];

/** Returns the phrases that belong to the player's voice or, if it has none, the dialect phrases of the game. */
function dialectPhrases(): readonly Phrase[] {
  const voicePhrases = ownPhrases();
  return voicePhrases.length ? voicePhrases : globalData.gameData!.chatDc[1];
}

/** Chat window with the phrases and emotes that players can send at a table. */
@window('ui_game_base://Mjchat', layout)
export class Mjchat extends formOf(layout) {
  private lastPhraseAt = Number.NEGATIVE_INFINITY;
  /** Id of the game for which the tabs were last prepared. */
  private game: number | null = null;

  override init(node: Node): void {
    super.init(node);
    this.leftTogC.chosen.on((_, index) => this.changeLeft(index));
    for (const [index, picture] of this.bqScv.children.entries()) {
      picture.addComponent(Button);
      UIEventListener.Get(picture).Click(() => this.sendChat(emoteRecord(index, emoteName(index))));
    }
  }

  override reload(): void {
    if (this.game !== globalData.gameID) this.preparePages(globalData.gameID);
    this.changeLeft(this.leftTogC.current);
  }

  /**
   * Closes the window when the result of a hand is shown, or when the player moves on to another desk. Otherwise, it
   * would cover the next hand.
   */
  @listen_method([GmeventName.g_result_ui_show, EventName.gold_re_start_match])
  onHandOver(): void {
    if (this.node.active) this.hide();
  }

  /**
   * Shows the dialect tab only if the game has dialect phrases, and selects the tab that is shown first. Until the game
   * changes, the window then reopens with the tab that the player chose.
   */
  private preparePages(game: number): void {
    this.game = game;
    const { isfangyan: hasDialect = false, table } = globalData.getMjconfig() ?? {};
    const { toggles } = this.leftTogC;
    toggles[DIALECT_TAB]!.node.active = hasDialect;

    // The setting is for the voices at mahjong tables.
    const prefersDialect = hasDialect && !table?.isNotMahjong && settingHelper.use_fangyan;
    toggles[prefersDialect ? DIALECT_TAB : PHRASES_TAB]!.isChecked = true;
  }

  private changeLeft(tab: number): void {
    const showsEmotes = tab === EMOTES_TAB;
    this.bqScv.active = showsEmotes;
    this.chatScv.node.active = !showsEmotes;
    if (!showsEmotes) this.showPhrases(tab === DIALECT_TAB);
  }

  private showPhrases(isDialect: boolean): void {
    const content = this.chatScv.content!;
    content.removeChildren();

    const phrases = isDialect ? dialectPhrases() : commonPhrases();
    for (const phrase of phrases) {
      const card = rowCard({ size: [LIST_SIZE[0] - 10, 50] }, { text: text(phrase.str, { fontSize: 22 }) });
      const row = buildNode(card, 'phrase', content);
      row.addComponent(Button);
      UIEventListener.Get(row).Click(() => this.sendPhrase(phrase, isDialect));
    }

    this.chatScv.scrollToTop();
  }

  private sendPhrase(phrase: Phrase, isDialect: boolean): void {
    if (isCoolingDown(this.lastPhraseAt, COOLDOWN_MS, clock.now())) {
      hub.UiToast.showToast('您的操作过于频繁，请稍后再试。');
      return;
    }
    this.lastPhraseAt = clock.now();
    this.sendChat(phraseRecord(phrase, isDialect));
  }

  private sendChat(record: QuickChatJsonData): void {
    sendQuickChat(record);
    eventMananger.sendEvent(EventName.quickchat_gamegold, [record]);
    this.hide();
  }
}
