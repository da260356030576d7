/** So many of an item. Some features write the number as a text of their own. */
export interface Prop {
  prop_id: number;
  prop_num: number | string;
}
