import type { ScriptureRef } from '#/core/scripture';

/**
 * Every place of the app: a screen and what it is opened with. What is open inside a screen is its target too, so that
 * links, notices and the way back all lead there.
 */
export interface Places {
  home: None;
  /** `play` opens one video, `category` a part of the catalogue. */
  sermons: { category?: string; play?: string };
  bible: ScriptureRef;
  devotion: { date?: string };
  /**
   * One of them: a pane, a private conversation, a group, the personal events with one of them in front, the stories
   * of a member (true makes a new one), or a new group (with a member who is picked already).
   */
  chat: {
    view?: 'church' | 'inbox';
    dm?: string;
    group?: string;
    events?: string | true;
    story?: string | true;
    make?: string | true;
  };
  meet: { join?: string };
  give: None;
  more: MoreTarget;
  /** `added`: the note opens at its end, where a verse has just come in. */
  notes: { openId?: string; verse?: string; title?: string; added?: true };
  updates: None;
  ask: { ask?: string };
  kids: None;
  /** Without an id the member's own page. */
  profile: { id?: string; edit?: boolean };
  /**
   * The feed, with one of them open: a video, a live to watch, the inbox (or the conversation with a member), the
   * videos with a sound, or a search; a hashtag is a search, too.
   */
  community: {
    post?: string;
    live?: string;
    inbox?: string | true;
    sound?: string;
    search?: string;
  };
  settings: None;
}

type None = Record<string, never>;

export interface MoreTarget {
  section?: string;
  /** Of the prayer section: "private" opens the private request in its place. */
  tab?: string;
  /** Of the member section: sign in or create an account. */
  mode?: 'in' | 'new';
  /** Of the member section: the section that a guest signs in for, which opens then. */
  after?: string;
  /** Of the member section: opens the profile's form. */
  edit?: boolean;
  /** A report of the home groups' administration. */
  report?: string;
}

export type ScreenKey = keyof Places;
export type Target<Key extends ScreenKey = ScreenKey> = Places[Key];

/** A place with the target that fits its screen. */
export type Place = { [Key in ScreenKey]: { key: Key; target: Places[Key] | null } }[ScreenKey];
