import { Component, type ErrorInfo, Fragment, type ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { report } from '#/core/crash';
import { GOLD, size } from '#/core/theme';
import { LightBar } from '#/platform/statusBar';

interface State {
  error: unknown;
  failed: boolean;
  generation: number;
}

/** Catches what fails while drawing, reports it, and lets the member start afresh. */
export class CrashBoundary extends Component<{ children: ReactNode }, State> {
  override state: State = { error: null, failed: false, generation: 0 };

  static getDerivedStateFromError(error: unknown) {
    return { error, failed: true };
  }

  override componentDidCatch(error: Error, { componentStack }: ErrorInfo) {
    report(
      { message: error?.message || String(error), stack: `${error?.stack ?? ''}\n${componentStack}` },
      'render',
    );
  }

  override render() {
    const { failed, generation } = this.state;
    if (!failed) return <Fragment key={generation}>{this.props.children}</Fragment>;
    return (
      <View style={styles.page}>
        <LightBar />
        <Text style={styles.kicker}>HALVO ORVANE</Text>
        <Text role="heading" style={styles.title}>
          Something went wrong
        </Text>
        <Text style={styles.text}>We’ve been told about it and we’re fixing it. Tap below to carry on.</Text>
        <Pressable
          role="button"
          onPress={() => this.setState({ error: null, failed: false, generation: generation + 1 })}
          style={styles.button}
        >
          <Text style={styles.buttonText}>Try again</Text>
        </Pressable>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: {
    flex: 1,
    minHeight: '100%',
    backgroundColor: '#12021A',
    alignItems: 'center',
    justifyContent: 'center',
    padding: 32,
    gap: 14,
  },
  kicker: { color: GOLD, fontSize: size.tiny, fontWeight: '700', letterSpacing: 4 },
  title: { color: '#FFFFFF', fontSize: 25, fontWeight: '800', textAlign: 'center' },
  text: { color: '#DCC6E0', fontSize: size.body, lineHeight: 22, textAlign: 'center', maxWidth: 340 },
  button: {
    backgroundColor: GOLD,
    borderRadius: 99,
    paddingHorizontal: 30,
    paddingVertical: 14,
    marginTop: 12,
  },
  buttonText: { color: '#1B0320', fontSize: size.strong, fontWeight: '800' },
});
