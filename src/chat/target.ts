/** The place in the chat that a notice, a link or another screen asks for. */
export interface ChatTarget {
  /** The member whose private conversation opens. */
  dm?: string;
  group?: string;
  events?: string | true;
  view?: 'church' | 'inbox';
}
