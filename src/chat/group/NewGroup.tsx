import { LinearGradient } from 'expo-linear-gradient';
import { useState } from 'react';
import { ActivityIndicator, ScrollView, Text, View } from 'react-native';
import { choosePhoto, createGroup, type GroupPermissions, type GroupPhoto } from '#/chat/group/data';
import { GroupPerms } from '#/chat/group/GroupPerms';
import { gradientOf, groupInitials } from '#/chat/group/look';
import { PickedChip, PickPeople } from '#/chat/group/PickPeople';
import { patchGroup, refreshGroups } from '#/chat/group/useGroups';
import { useAction, useOutcome } from '#/core/async';
import { useLeaving } from '#/core/Confirm';
import { Failure } from '#/core/Failure';
import { Form } from '#/core/Held';
import { Icon } from '#/core/Icon';
import { Button, Input, Press, useUi } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { useClosing } from '#/core/navigation';
import { Picture } from '#/core/Picture';
import type { Person } from '#/core/people';
import { FullSheet } from '#/core/sheets';
import { themed, useTheme } from '#/core/theme';
import { useEntered } from '#/core/typed';
import { Spoken } from '#/platform/errors';

interface Props {
  me: string;
  /** Members who were picked before. */
  start?: Person[];
  onClose(): void;
  /** Gets the new group's id. */
  onMade(id: string): void;
}

interface Draft extends GroupPermissions {
  people: Person[];
  name: string;
  about: string;
  photo: GroupPhoto | null;
}
const EMPTY: Omit<Draft, 'people'> = {
  name: '',
  about: '',
  photo: null,
  only_admins_send: false,
  only_admins_edit: true,
  members_can_add: false,
};

/** Makes a private group: first its people, then what it is. */
export function NewGroup({ me, start = [], onClose, onMade }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const [draft, setDraft, sending] = useEntered(`new group ${start[0]?.id ?? ''}`, {
    ...EMPTY,
    people: start,
  });
  const { people, name, about, photo, ...may } = draft;
  const change = (part: Partial<Draft>) => setDraft((before) => ({ ...before, ...part }));
  /** Its people are chosen first; later ones are added to a group that has a name already. */
  const [picking, setPicking] = useState<'first' | 'more' | null>('first');
  const made = useClosing(onMade);
  const outcome = useOutcome();
  const pick = useAction(async () => {
    const chosen = await choosePhoto(me).catch((error) => {
      throw error instanceof Spoken ? error : new Spoken('The picture could not be added. Try again.');
    });
    if (chosen) change({ photo: chosen });
  }, outcome);
  const make = useAction(async () => {
    if (!name.trim()) throw new Spoken('Give the group a name.');
    const photo_path = photo?.path ?? null;
    const id = await sending(() => createGroup({ ...may, name, about, photo_path, people }));
    const members = people.length + 1;
    patchGroup(id, {
      ...may,
      name: name.trim(),
      about: about.trim() || null,
      photo_path,
      members,
      unread: 0,
      last_kind: null,
      last_at: new Date().toISOString(),
    });
    refreshGroups();
    made(id);
  }, outcome);
  const begun = name.trim() !== '' || about.trim() !== '' || photo !== null;
  const [leave, question] = useLeaving('Leave without creating the group?', begun, onClose);

  if (picking)
    return (
      <>
        <PickPeople
          title="New group"
          cta="Next"
          start={people}
          onClose={picking === 'more' ? () => setPicking(null) : leave}
          onDone={(chosen) => {
            change({ people: chosen });
            setPicking(null);
          }}
        />
        {question}
      </>
    );

  const field = (label: string, text: string, most: number) => (
    <View style={styles.label}>
      <Text style={styles.part}>{label}</Text>
      <Text style={ui.mute}>{most - text.length}</Text>
    </View>
  );
  return (
    <FullSheet
      title="New group"
      subtitle={`${people.length + 1} people, you included`}
      back
      // Whoever was picked while the group is being made would not be in it.
      onClose={make.busy ? onClose : () => setPicking('first')}
    >
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.page}>
        <Form>
          <Press
            aria-label={photo ? 'Tap to change the photo' : 'Add a group photo'}
            onPress={() => pick.go()}
            style={styles.photo}
            held={styles.held}
          >
            <View>
              {photo ? (
                <Picture source={{ uri: photo.uri }} style={styles.round} />
              ) : (
                <LinearGradient colors={gradientOf(name || 'x')} style={styles.round}>
                  {name.trim() ? (
                    <Text allowFontScaling={false} style={styles.letters}>
                      {groupInitials(name)}
                    </Text>
                  ) : (
                    <Icon name="people" size={40} color="#FFE3A3" />
                  )}
                </LinearGradient>
              )}
              <View style={styles.camera}>
                {pick.busy ? (
                  <ActivityIndicator size="small" color={colors.onGold} />
                ) : (
                  <Icon name="camera" size={18} color={colors.onGold} />
                )}
              </View>
            </View>
            <Text style={ui.mute}>{photo ? 'Tap to change the photo' : 'Add a group photo'}</Text>
          </Press>

          {field('GROUP NAME', name, LENGTHS.chat_groups.name)}
          <Input
            aria-label="Group name"
            placeholder="e.g. Ushers team, Hostel fellowship"
            autoFocus
            maxLength={LENGTHS.chat_groups.name}
            value={name}
            onChangeText={(text) => change({ name: text })}
          />
          {field('DESCRIPTION', about, LENGTHS.chat_groups.about)}
          <Input
            aria-label="Description"
            placeholder="What is this group for? Meeting days, rules, a verse…"
            multiline
            maxLength={LENGTHS.chat_groups.about}
            value={about}
            onChangeText={(text) => change({ about: text })}
            style={styles.about}
          />

          <Text style={styles.part}>PERMISSIONS</Text>
          <GroupPerms value={may} onChange={change} />
          <Text style={ui.mute}>You are the group admin. You can change these any time in Group info.</Text>

          <View style={styles.label}>
            <Text style={styles.part}>{`MEMBERS · ${people.length + 1}`}</Text>
            <Press onPress={() => setPicking('more')} style={styles.more} held={styles.held}>
              <Text style={styles.link}>+ ADD MORE</Text>
            </Press>
          </View>
          <View style={styles.chips}>
            {people.map((who) => (
              <PickedChip
                key={who.id}
                who={who}
                onRemove={() => change({ people: people.filter(({ id }) => id !== who.id) })}
              />
            ))}
          </View>

          <View style={styles.note}>
            <Icon name="lock-closed" size={16} color={colors.mute} />
            <Text style={[ui.mute, styles.fill]}>
              Private: only the people in this group see it and its messages. It is separate from the church
              Live chat.
            </Text>
          </View>
          <Failure text={outcome.error} />
          <Button
            title={make.busy ? 'Creating…' : 'Create group'}
            icon="checkmark"
            busy={make.busy}
            disabled={pick.busy}
            onPress={() => make.go()}
            style={[styles.make, !name.trim() && styles.dim]}
          />
        </Form>
      </ScrollView>
    </FullSheet>
  );
}

const useStyles = themed(({ colors }) => ({
  page: { width: '100%', maxWidth: 640, alignSelf: 'center', gap: 12, padding: 18, paddingBottom: 40 },
  photo: { alignSelf: 'center', alignItems: 'center', gap: 8, borderRadius: 20, padding: 4 },
  held: { opacity: 0.7 },
  round: { width: 112, height: 112, borderRadius: 56, alignItems: 'center', justifyContent: 'center' },
  letters: { color: '#FFE3A3', fontSize: 34, fontWeight: '900' },
  camera: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    width: 36,
    height: 36,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 3,
    borderColor: colors.bg,
    backgroundColor: colors.gold,
  },
  label: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: 26 },
  part: { color: colors.mute, fontSize: 12, lineHeight: 16, fontWeight: '800', letterSpacing: 0.6 },
  about: { minHeight: 96, textAlignVertical: 'top' },
  more: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 6 },
  link: { color: colors.goldText, fontSize: 12.5, fontWeight: '800' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 4 },
  note: { flexDirection: 'row', gap: 8 },
  fill: { flex: 1 },
  make: { alignSelf: 'stretch', minHeight: 52 },
  dim: { opacity: 0.55 },
}));
