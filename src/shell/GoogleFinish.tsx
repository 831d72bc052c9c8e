import { LinearGradient } from 'expo-linear-gradient';
import { useState } from 'react';
import { Image, ScrollView, StyleSheet, Text, View } from 'react-native';
import { openSteps, profileSeen } from '#/account/finish';
import { GoogleProfileStep } from '#/account/GoogleProfileStep';
import { PasswordStep } from '#/account/PasswordStep';
import { type AccountRecord, useAccount } from '#/core/account';
import { Card, Press } from '#/core/kit';
import { LEVELS } from '#/core/Layer';
import { useInsets } from '#/core/layout';
import { FadeLayer } from '#/core/sheets';
import { themed } from '#/core/theme';
import { useFocusInside } from '#/platform/focus';
import mark from '../../assets/google-g.png';

/** Asks members who came in with Google for a password of their own and a profile, until both were seen to. */
export function GoogleFinish() {
  const [account] = useAccount();
  return account && <Steps key={account.user.id} account={account} />;
}

function Steps({ account }: { account: AccountRecord }) {
  const open = openSteps(account.user);
  const [hasPassword, setHasPassword] = useState(!open.password);
  const [finished, setFinished] = useState(false);
  const first = open.password && !hasPassword;
  if (finished || !(first || open.profile)) return null;
  const finish = () => {
    setFinished(true);
    profileSeen();
  };
  return (
    <FadeLayer level={LEVELS.googleFinish}>
      <Sheet
        key={first ? 1 : 2}
        step={first ? 1 : 2}
        title={first ? 'Create your password' : 'Set up your profile'}
        text={
          first
            ? `You are signed in with Google as ${account.user.email}. Choose a password too, so you can also sign in with your email.`
            : 'Add your photo, name and a few words so the church family knows you. You can do this later.'
        }
        onSkip={first ? undefined : finish}
      >
        {first ? (
          <PasswordStep onDone={() => setHasPassword(true)} />
        ) : (
          <GoogleProfileStep account={account} onDone={finish} />
        )}
      </Sheet>
    </FadeLayer>
  );
}

interface SheetProps {
  step: number;
  title: string;
  text: string;
  onSkip?(): void;
  children: React.ReactNode;
}

function Sheet({ step, title, text, onSkip, children }: SheetProps) {
  const styles = useStyles();
  const insets = useInsets();
  const inside = useFocusInside<View>();
  return (
    <View ref={inside} role="dialog" aria-modal aria-label={title} style={styles.fill}>
      <LinearGradient colors={['#12021A', '#3A0A3E']} style={StyleSheet.absoluteFill} />
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[
          styles.page,
          { paddingTop: insets.top + 28, paddingBottom: insets.bottom + 28 },
        ]}
      >
        <View style={styles.mark}>
          <Image source={mark} style={styles.google} accessible={false} />
        </View>
        <Text style={styles.kicker}>STEP {step} OF 2</Text>
        <Text role="heading" style={styles.title}>
          {title}
        </Text>
        <Text style={styles.text}>{text}</Text>
        <Card style={styles.card}>{children}</Card>
        {onSkip && (
          <Press onPress={onSkip} style={styles.skip}>
            <Text style={styles.skipText}>Skip for now</Text>
          </Press>
        )}
      </ScrollView>
    </View>
  );
}

const useStyles = themed(() => ({
  fill: { flex: 1 },
  page: {
    alignItems: 'center',
    gap: 10,
    width: '100%',
    maxWidth: 520,
    alignSelf: 'center',
    paddingHorizontal: 18,
  },
  mark: {
    width: 64,
    height: 64,
    borderRadius: 32,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#FFFFFF',
  },
  google: { width: 32, height: 32 },
  kicker: {
    marginTop: 6,
    color: '#F9B233',
    fontSize: 12,
    lineHeight: 16,
    fontWeight: '800',
    letterSpacing: 1.5,
  },
  title: { color: '#FFFFFF', fontSize: 26, lineHeight: 32, fontWeight: '800', textAlign: 'center' },
  text: { color: 'rgba(255,255,255,0.8)', fontSize: 15, lineHeight: 22, textAlign: 'center' },
  card: { alignSelf: 'stretch', marginTop: 10, boxShadow: 'none' },
  skip: { justifyContent: 'center', minHeight: 48, paddingHorizontal: 24 },
  skipText: {
    color: 'rgba(255,255,255,0.85)',
    fontSize: 15,
    fontWeight: '700',
    textDecorationLine: 'underline',
  },
}));
