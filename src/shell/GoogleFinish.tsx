import { useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { isReached, openSteps, type Passwords, profileSeen } from '#/account/finish';
import { GoogleProfileStep } from '#/account/GoogleProfileStep';
import { PasswordStep } from '#/account/PasswordStep';
import { type AccountRecord, useAccount } from '#/core/account';
import { LEVELS } from '#/core/Layer';
import { FadeLayer } from '#/core/sheets';
import { useCatchUp } from '#/notices/catchUp';
import { DayCard, LaterLink, NightHead, NightPage } from '#/shell/NightPage';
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
  const [typed, setTyped] = useState<Passwords>({ first: '', again: '' });
  /** Without a network the step waits, and lets the member get on. */
  const [offline, setOffline] = useState<'waits' | 'told' | null>(null);
  const first = open.password && !hasPassword;
  if (finished || !(first || open.profile)) return null;
  if (first && offline === 'waits') return <Waiting onNetwork={() => setOffline('told')} />;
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
          <PasswordStep
            typed={typed}
            onType={setTyped}
            note={offline ? 'There was no internet connection: your password isn’t saved yet.' : ''}
            onDone={() => setHasPassword(true)}
            onOffline={() => setOffline('waits')}
          />
        ) : (
          <GoogleProfileStep account={account} onDone={finish} />
        )}
      </Sheet>
    </FadeLayer>
  );
}

function Waiting({ onNetwork }: { onNetwork(): void }) {
  useCatchUp(async () => (await isReached()) && onNetwork(), [], 15_000);
  return null;
}

interface SheetProps {
  step: number;
  title: string;
  text: string;
  onSkip?(): void;
  children: React.ReactNode;
}

function Sheet({ step, title, text, onSkip, children }: SheetProps) {
  return (
    <NightPage label={title} style={styles.page}>
      <View style={styles.mark}>
        <Image source={mark} style={styles.google} accessible={false} />
      </View>
      <NightHead kicker={`STEP ${step} OF 2`} title={title} text={text} />
      <DayCard>{children}</DayCard>
      {onSkip && <LaterLink title="Skip for now" onPress={onSkip} />}
    </NightPage>
  );
}

const styles = StyleSheet.create({
  page: { alignItems: 'center', gap: 10 },
  mark: {
    width: 64,
    height: 64,
    borderRadius: 32,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#FFFFFF',
  },
  google: { width: 32, height: 32 },
});
