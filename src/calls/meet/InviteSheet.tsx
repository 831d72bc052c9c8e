import { Text, View } from 'react-native';
import { MemberPicker } from '#/calls/meet/MemberPicker';
import { inviteMembers, shareInvite } from '#/calls/meetingData';
import type { Meeting } from '#/calls/meetings';
import { useAction } from '#/core/async';
import { Failure } from '#/core/Failure';
import { Icon } from '#/core/Icon';
import { Button, Press, useUi } from '#/core/kit';
import { useKeyboardHeight } from '#/core/layout';
import { useClosing } from '#/core/navigation';
import type { MemberCard } from '#/core/people';
import { BottomSheet } from '#/core/sheets';
import { themed } from '#/core/theme';
import { useEntered } from '#/core/typed';

interface Props {
  meeting: Meeting;
  onClose(): void;
  /** With the number of people who were told. */
  onDone(people: number): void;
}

export function InviteSheet({ meeting, onClose, onDone }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const [picked, setPicked, sending] = useEntered<MemberCard[]>(`invited ${meeting.id}`, []);
  // Beside the keyboard there is room for the members only.
  const searching = useKeyboardHeight() > 0;
  const close = useClosing(onClose);
  const send = useAction(async () => {
    const ids = picked.map(({ id }) => id);
    const { invited } = await sending(() => inviteMembers(meeting.id, ids));
    close();
    onDone(invited > 0 ? invited : picked.length);
  });
  return (
    <BottomSheet list title={`Invite to "${meeting.title}"`} max={0.9} onClose={onClose}>
      {searching ? null : (
        <>
          <Press onPress={() => shareInvite(meeting)} style={styles.outside} held={styles.held}>
            <Icon name="logo-whatsapp" size={26} color="#FFFFFF" />
            <View style={styles.fill}>
              <Text style={styles.strong}>Invite people outside the app</Text>
              <Text style={styles.line}>Send the link by WhatsApp, SMS or email</Text>
            </View>
          </Press>
          <Text role="heading" style={ui.strong}>
            Members in the app
          </Text>
        </>
      )}
      <MemberPicker picked={picked} onPick={setPicked} height={300} />
      <Failure text={send.error} />
      <Button
        title={picked.length ? `Send invitation to ${picked.length}` : 'Choose members'}
        busy={send.busy}
        disabled={picked.length === 0}
        onPress={send.go}
      />
    </BottomSheet>
  );
}

const useStyles = themed(() => ({
  outside: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 14,
    borderRadius: 16,
    backgroundColor: '#147A43',
  },
  held: { opacity: 0.85 },
  fill: { flex: 1, minWidth: 0 },
  strong: { color: '#FFFFFF', fontSize: 15, lineHeight: 20, fontWeight: '800' },
  line: { color: '#FFFFFF', fontSize: 13, lineHeight: 18 },
}));
