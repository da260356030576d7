/** Counters of new items that the player hasn't seen yet, such as skins. Red dots show them. */
const KEYS = [
  'backpack',
  'backpack_new',
  'backpack_prop',
  'backpack_prop_item',
  'backpack_ornament',
  'backpack_ornament_desk',
  'backpack_ornament_desk_item',
  'backpack_ornament_back',
  'backpack_ornament_back_item',
  'backpack_ornament_hand',
  'backpack_ornament_hand_item',
  'backpack_specialeffects',
  'backpack_specialeffects_hu',
  'backpack_specialeffects_hu_item',
  'backpack_specialeffects_chu',
  'backpack_specialeffects_chu_item',
  'backpack_specialeffects_go',
  'backpack_specialeffects_go_item',
  'backpack_dressup',
  'backpack_dressup_headframe',
  'backpack_dressup_headframe_item',
  'backpack_dressup_chat',
  'backpack_dressup_chat_item',
  'backpack_voice',
  'backpack_headframe',
  'backpack_headframe_item',
  'backpack_chatframe',
  'backpack_chatframe_item',
  'backpack_hallscene',
  'backpack_hallscene_item',
  'backpack_title',
  'backpack_title_title',
  'c10_dress',
  'c10_dress_item',
] as const;
/**
 * The union of all the strings in `KEYS`. It depends on `as const` there: without it, this would
 * be plain `string`, and a misspelled key in `relation` would compile. A new counter only has to
 * be added to `KEYS` to be allowed here.
 */
export type RedPointKey = (typeof KEYS)[number];
/**
 * Maps each key to itself, so `RedPointKey.backpack_prop` is the string 'backpack_prop'. The cast
 * is needed because `Object.fromEntries` only promises strings under arbitrary names, which would
 * lose the exact type of each entry. The constant can share its name with the type, since
 * TypeScript keeps types and values apart.
 */
export const RedPointKey = Object.fromEntries(KEYS.map((key) => [key, key])) as { [Key in RedPointKey]: Key };

/**
 * The links of one counter, seen from that counter. For example, `backpack_new` lists
 * `backpack_voice`, which has no entry itself, while `backpack_dressup` names `backpack_new`,
 * which doesn't list it. Where both sides name each other, as `backpack` and `backpack_prop` do,
 * they describe the same link. When removing a link, check both entries.
 */
export interface Relation {
  /**
   * Required even for a counter that adds up no others, which then has an empty list, like
   * `c10_dress_item`. Such a counter can also do without an entry if its parent lists it, like
   * `backpack_prop_item`.
   */
  children: readonly RedPointKey[];
  /** Without a parent, the counter belongs to the root. */
  parent?: readonly RedPointKey[];
}

/**
 * Defines which counters are added to which others. It is enough if either the parent lists the child or the child
 * names the parent.
 */
export const relation: Partial<Record<RedPointKey, Relation>> = {
  backpack: { children: ['backpack_prop'] },
  backpack_new: {
    children: ['backpack_ornament', 'backpack_voice', 'backpack_headframe', 'backpack_chatframe', 'backpack_title'],
  },
  backpack_prop: { parent: ['backpack'], children: ['backpack_prop_item'] },
  backpack_ornament: {
    parent: ['backpack_new'],
    children: ['backpack_ornament_desk', 'backpack_ornament_back', 'backpack_ornament_hand'],
  },
  backpack_ornament_desk: { parent: ['backpack_ornament'], children: ['backpack_ornament_desk_item'] },
  backpack_ornament_back: { parent: ['backpack_ornament'], children: ['backpack_ornament_back_item'] },
  backpack_ornament_hand: { parent: ['backpack_ornament'], children: ['backpack_ornament_hand_item'] },
  backpack_specialeffects: {
    parent: ['backpack_new'],
    children: ['backpack_specialeffects_hu', 'backpack_specialeffects_chu', 'backpack_specialeffects_go'],
  },
  backpack_specialeffects_hu: { parent: ['backpack_specialeffects'], children: ['backpack_specialeffects_hu_item'] },
  backpack_specialeffects_chu: { parent: ['backpack_specialeffects'], children: ['backpack_specialeffects_chu_item'] },
  backpack_specialeffects_go: { parent: ['backpack_specialeffects'], children: ['backpack_specialeffects_go_item'] },
  backpack_dressup: {
    parent: ['backpack_new'],
    children: ['backpack_dressup_headframe', 'backpack_dressup_chat'],
  },
  backpack_dressup_headframe: { parent: ['backpack_dressup'], children: ['backpack_dressup_headframe_item'] },
  backpack_dressup_chat: { parent: ['backpack_dressup'], children: ['backpack_dressup_chat_item'] },
  backpack_hallscene: { parent: ['backpack_new'], children: ['backpack_hallscene_item'] },
  backpack_title: { parent: ['backpack_new'], children: ['backpack_title_title'] },
  c10_dress: { children: ['c10_dress_item'] },
  c10_dress_item: { parent: ['c10_dress'], children: [] },
};
