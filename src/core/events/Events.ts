/**
 * The arguments of every event, by the event's name on the bus. The module that sends an event adds its line with
 * `declare module`.
 */
export interface Events {
  // Nothing sends these yet, but some modules already listen for them.
  FORCE_TUOGUAN: [];
  MATCH_REDATA: [];
  MATCH_REFRESH_MATCHLIST: [];
  on_hall_vipchange_level: [];
  on_msg_toclient: [site: number, text: string];
  on_pay_activity_refresh: [];
  on_qsl_showleveltab: [];
}

export type EventKey = keyof Events;

/** The events that can be sent without arguments. */
export type PlainEvent = { [Name in EventKey]: [] extends Events[Name] ? Name : never }[EventKey];

/** A function that accepts the arguments of an event. For several events, it has to accept those of each. */
export type Listener<Name extends EventKey = EventKey> = (...args: Events[Name]) => unknown;
