import { useRef, useState } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import type { Method } from '#/church/give/options';
import { Icon } from '#/core/Icon';
import { IconButton, useUi } from '#/core/kit';
import { useInsets, useKeyboardHeight } from '#/core/layout';
import { SlidePage } from '#/core/sheets';
import { size, Theme, themed, useTheme } from '#/core/theme';
import { WebPage } from '#/platform/WebPage';

/** The payment provider leads here when the payer is done, and from here a browser to the church's own page. */
const DONE = /\/functions\/v1\/give\?done=|\/told\.html#given$/;

interface Props {
  link: string;
  method: Method;
  /** Whether the page itself said that the payer is done. */
  onClose(returned: boolean): void;
}

/** The provider's own payment page, white as it is in every theme. */
export function PaySheet({ link, method, onClose }: Props) {
  const returned = useRef(false);
  const title = method === 'mobile' ? 'Pay with mobile money' : 'Pay with card';
  return (
    <Theme name="light">
      <SlidePage label={title} onClose={() => onClose(returned.current)}>
        {(leave) => (
          <Checkout
            title={title}
            link={link}
            leave={leave}
            onDone={() => {
              returned.current = true;
              leave();
            }}
          />
        )}
      </SlidePage>
    </Theme>
  );
}

interface CheckoutProps {
  title: string;
  link: string;
  leave(): void;
  onDone(): void;
}

function Checkout({ title, link, leave, onDone }: CheckoutProps) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const insets = useInsets();
  const keyboard = useKeyboardHeight();
  const [loading, setLoading] = useState(true);
  return (
    <View style={[styles.page, { paddingTop: insets.top, paddingBottom: Math.max(keyboard, insets.bottom) }]}>
      <View style={styles.head}>
        <IconButton icon="close" label="Close" onPress={leave} />
        <View style={styles.names}>
          <Text role="heading" style={styles.title}>
            {title}
          </Text>
          <View style={styles.secured}>
            <Icon name="lock-closed" size={12} color={colors.success} />
            <Text style={ui.mute}>Secured by Pesapal</Text>
          </View>
        </View>
      </View>
      <View style={styles.body}>
        <WebPage
          url={link}
          onLoad={() => setLoading(false)}
          onNavigate={(url) => {
            if (!DONE.test(url)) return true;
            onDone();
            return false;
          }}
        />
        {loading && (
          <View style={styles.waiting}>
            <ActivityIndicator size="large" color={colors.primary} />
            <Text style={ui.mute}>Opening the secure payment page…</Text>
          </View>
        )}
      </View>
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  page: { flex: 1, backgroundColor: '#FFFFFF' },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 12,
    borderBottomWidth: 1,
    borderBottomColor: colors.line,
  },
  names: { flex: 1 },
  title: { color: colors.ink, fontSize: size.title, fontWeight: '700' },
  secured: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  body: { flex: 1 },
  waiting: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 14,
    backgroundColor: '#FFFFFF',
  },
}));
