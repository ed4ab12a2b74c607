// What the people of this world say, in the languages that they speak. The translation host knows these sentences.
export const languages = ['en', 'de', 'fr', 'es', 'pt', 'vi'];

export const phrases = [
    ['Hello everybody!', 'Hallo zusammen!', 'Bonjour tout le monde !', '¡Hola a todos!', 'Olá a todos!', 'Chào mọi người!'],
    ['We are in the top 10!', 'Wir sind unter den besten 10!', 'Nous sommes dans le top 10 !', '¡Estamos entre los 10 mejores!', 'Estamos no top 10!', 'Chúng ta vào top 10 rồi!'],
    ['Thank you for the help!', 'Danke für die Hilfe!', "Merci pour l'aide !", '¡Gracias por la ayuda!', 'Obrigado pela ajuda!', 'Cảm ơn vì đã giúp đỡ!'],
    ['This level is really hard.', 'Dieses Level ist wirklich schwer.', 'Ce niveau est vraiment difficile.', 'Este nivel es muy difícil.', 'Este nível é muito difícil.', 'Màn này khó thật.'],
    ['Good luck today!', 'Viel Glück heute!', "Bonne chance aujourd'hui !", '¡Buena suerte hoy!', 'Boa sorte hoje!', 'Hôm nay chúc may mắn!'],
    ['Who plays tonight?', 'Wer spielt heute Abend?', 'Qui joue ce soir ?', '¿Quién juega esta noche?', 'Quem joga hoje à noite?', 'Tối nay ai chơi?'],
    ['I got three stars!', 'Ich habe drei Sterne!', "J'ai eu trois étoiles !", '¡Tengo tres estrellas!', 'Ganhei três estrelas!', 'Mình được ba sao!'],
    ['Welcome to the team!', 'Willkommen im Team!', "Bienvenue dans l'équipe !", '¡Bienvenido al equipo!', 'Bem-vindo à equipe!', 'Chào mừng vào đội!'],
    ['See you tomorrow.', 'Bis morgen.', 'À demain.', 'Hasta mañana.', 'Até amanhã.', 'Hẹn gặp lại ngày mai.'],
    ['Friendly team. We play and help every day!', 'Nettes Team. Wir spielen und helfen jeden Tag!', 'Équipe sympa. On joue et on aide tous les jours !', 'Equipo amable. ¡Jugamos y ayudamos cada día!', 'Equipe simpática. Jogamos e ajudamos todos os dias!', 'Đội thân thiện. Chơi và giúp nhau mỗi ngày!'],
];
