import type { Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface PageHandle {
  /** Calls a global function of the page with JSON values; failures inside the page are ignored. */
  call(name: string, ...values: unknown[]): void;
}

export interface WebPageProps {
  /** A page of the app's own. Its script speaks through `window.ReactNativeWebView.postMessage(text)`. */
  html?: string;
  /** Or a page from the network. */
  url?: string;
  /** The address that the page's own text claims to come from, for sites that ask who embeds them. */
  baseUrl?: string;
  /**
   * In a browser the page stands apart from the app. Sites that insist on knowing who embeds them need this,
   * but it opens the app's stored session to the page: never for pages that hold texts of members.
   */
  trusted?: boolean;
  /** The page may raise the keyboard without a touch. */
  keyboard?: boolean;
  /** The page never stands still: the phone draws it on a layer of its own. */
  moving?: boolean;
  onMessage?: (value: unknown) => void;
  /** Each address the page goes to; false refuses it. A browser tells only addresses of the app's own site. */
  onNavigate?: (url: string) => boolean | undefined;
  /** The first load ended, well or not. */
  onLoad?: () => void;
  /** The member has left the app: a phone goes on with the sound of a page that nobody sees. */
  onAway?: () => void;
  /** The phone has ended the page for want of memory; what it held is gone. */
  onGone?: () => void;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<PageHandle>;
}
