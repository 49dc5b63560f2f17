#pragma once

class ChangedPhone;

// Words of all kinds that a phone may say, with some of their values made up.
void SayMadeUp(ChangedPhone& phone, int words);
void AskMadeUp(ChangedPhone& phone); // a request of cups, league or carom
